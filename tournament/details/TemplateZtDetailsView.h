// What a tournament's waiting room shows. The template belongs to the event, and has the buttons that lead back and to
// the prizes.
#pragma once

#include "tournament/banner/UIZentBanner.h"
#include "tournament/prizes/PrizeDrawButtonWidget.h"
#include "ui/templates/TemplateAssetView.h"

namespace Quarrow::Vexa {

class UIPrizeDrawsListPopupController;

class TemplateZtDetailsView : public TemplateAssetView {
public:
    Event<> OnLobbyBack;

    static void Fields(FieldList& f);

    void Setup(Ref<IAssetLoader> loader, const std::vector<std::string>& withTemplates, Ref<Component> sourceOverride,
               bool isTopView) override;
    /// Shows the tournament as it is configured now.
    void ShowZentEvent();

    // The prize buttons open the list of prizes from the first call to the second, which also closes all popups that
    // were opened here.
    void SubscribeEvents();
    void CleanUp();

    const Ref<UIZentBanner>& ZentBanner() const { return zentBanner; }
    /// Null while the list isn't open.
    const Ref<UIPrizeDrawsListPopupController>& PrizeDrawListPopup() const { return prizeDrawListPopup; }

private:
    void OnCreate() override;
    void ShowPrizes();
    void OpenPrizeDrawList();
    void ClosePrizeDrawList();

    Ref<Button> cancelButton;
    Ref<UIZentBanner> zentBanner;
    Ref<PrizeDrawButtonWidget> prizeDrawButton1, prizeDrawButton2;
    std::string prizeDrawSetId;
    Ref<UIPrizeDrawsListPopupController> prizeDrawListPopup;
};

} // namespace Quarrow::Vexa
