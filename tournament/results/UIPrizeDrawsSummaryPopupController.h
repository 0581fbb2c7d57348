// Shows what the player has won in a tournament.
#pragma once

#include "runtime/controls/Button.h"
#include "tournament/CupPopupController.h"
#include "tournament/prizes/PrizeCards.h"

namespace Quarrow::Vexa {

class UIPrizeDrawsSummaryModel : public UIModel {
public:
    UIPrizeDrawsSummaryModel(std::string id, bool isWin, std::shared_ptr<Vexa::PrizeDrawBag> prizeDrawBag)
        : UIModel(std::move(id)), IsWin(isWin), PrizeDrawBag(std::move(prizeDrawBag)) {}

    bool IsWin;
    std::shared_ptr<Vexa::PrizeDrawBag> PrizeDrawBag;
};

class UIPrizeDrawsSummaryPopupView : public UIView {
public:
    Event<> OnClickContinue;

    static void Fields(FieldList& f);

    void Setup(const PrizeDrawBag& prizes, Ref<IAssetLoader> loader);
    void Clear() { itemsRoot->Clear(); }

private:
    void Initialize() override { Relay(continueButton, OnClickContinue); }
    void PlayItemSound();

    Ref<Button> continueButton;
    Ref<PrizeCards> itemsRoot;
    float itemSpawnRate = 0.1f;
    bool playItemSpawnedSound = true;
    float itemShowedSoundDelaySeconds = 0.3f;
};

class UIPrizeDrawsSummaryPopupController
    : public CupPopupController<UIPrizeDrawsSummaryPopupView, UIPrizeDrawsSummaryModel> {
    ViewAssets GetRequestedAssets() override;
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnHideEnd() override;
    void ContinueHandler();
};

/// The last popups of a tournament: the prizes, if the player has won any, and then the video that leads home.
void ShowPrizesAndEndVideo(const std::shared_ptr<PrizeDrawBag>& prizes, bool isWin);

} // namespace Quarrow::Vexa
