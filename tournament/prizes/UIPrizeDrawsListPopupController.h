// Lists everything that can be won in a tournament.
#pragma once

#include "app/util/FormattedTMPText.h"
#include "app/views/UIController.h"
#include "runtime/controls/Button.h"
#include "tournament/prizes/PrizeCards.h"

namespace Quarrow::Vexa {

class UIPrizeDrawsListModel : public UIModel {
public:
    /// `prizeDrawId` is the id of a set of prizes.
    UIPrizeDrawsListModel(std::string id, std::string prizeDrawId, Action onClose)
        : UIModel(std::move(id)), PrizeDrawId(std::move(prizeDrawId)), OnClose(std::move(onClose)) {}

    std::string PrizeDrawId;
    /// Closes the popup, which doesn't close by itself.
    Action OnClose;
};

/// The authored text of the amount has {prizedraw.totalamount}.
class UIPrizeDrawsListPopupView : public UIView {
public:
    Event<> OnClickBack;

    static void Fields(FieldList& f);

    void Setup(const PrizeDrawBag& prizes, Ref<IAssetLoader> loader);
    void Clear() { itemsRoot->Clear(); }

private:
    void Initialize() override;

    Ref<Button> backButton;
    Ref<Text> amountLabel;
    FormattedTMPText amount;
    Ref<PrizeCards> itemsRoot;
    float itemSpawnRate = 0.1f;
};

class UIPrizeDrawsListPopupController : public UIController<UIPrizeDrawsListPopupView, UIPrizeDrawsListModel> {
    ViewAssets GetRequestedAssets() override;
    void OnSetupController() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideEnd() override;

    std::optional<PrizeDrawBag> prizes;
};

} // namespace Quarrow::Vexa
