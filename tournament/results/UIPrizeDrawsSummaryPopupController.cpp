/*
 * Shows the current prizes of a bag in a popup, and then the video for a win or a loss.
 * ShowPrizesAndEndVideo is the way in: without current prizes it goes straight to the video,
 * otherwise the popup opens, and its continue button leads to the same video. While the popup
 * comes up, cards appear one by one with a sound, over the victory music.
 */
#include "tournament/results/UIPrizeDrawsSummaryPopupController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "app/views/UIManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "runtime/motion/Tween.h"
#include "tournament/results/UIZentideEndGameVideoPopupController.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIPrizeDrawsSummaryPopupView> registeredUIPrizeDrawsSummaryPopupView;

void ShowEndVideo(bool isWin) {
    using enum UIZentideEndModel::VideoType;
    App().UIManager()->ShowPopup<UIZentideEndGameVideoPopupController>(ViewModelID::UIZentideEndGameVideoPopupView,
                                                                       isWin ? WinVideo : LoseVideo);
}

} // namespace

void UIPrizeDrawsSummaryPopupView::Fields(FieldList& f) {
    using View = UIPrizeDrawsSummaryPopupView;
    f("continueButton", &View::continueButton)("itemsRoot", &View::itemsRoot);
    f("itemSpawnRate", &View::itemSpawnRate)("playItemSpawnedSound", &View::playItemSpawnedSound);
    f("itemShowedSoundDelaySeconds", &View::itemShowedSoundDelaySeconds);
}

void UIPrizeDrawsSummaryPopupView::Setup(const PrizeDrawBag& prizes, Ref<IAssetLoader> loader) {
    // ShowPrizesAndEndVideo opens the popup only with prizes, but Setup doesn't rely on that and
    // stays silent for an empty list.
    if (!prizes.CurrentPrizeDraws().empty())
        App().Audio()->PlaySound(App().Audio()->Constants().zentidePrizeDrawSummary, 1);
    // The callback captures the view, so no card may be spawned after the view is gone. OnHideEnd
    // stops the spawning through Clear.
    itemsRoot->Show(prizes.CurrentPrizeDraws(), prizes.CurrencyFormat(), PrizePlace::summary, loader, itemSpawnRate,
                    [this] { PlayItemSound(); });
}

void UIPrizeDrawsSummaryPopupView::PlayItemSound() {
    const auto play = [] { App().Audio()->PlaySound(App().Audio()->Constants().zentideSummaryItemShowed, 1); };
    // Each card gets a delay of its own, so the sounds keep the rhythm of the cards. With a card
    // every 0.2 seconds and a delay of 0.5, the first three are due at 0.5, 0.7 and 0.9.
    if (playItemSpawnedSound)
        Tween::Delay(itemShowedSoundDelaySeconds, play).OwnedBy(*this);
}

ViewAssets UIPrizeDrawsSummaryPopupController::GetRequestedAssets() {
    ViewAssets assets;
    // The model's bag must not be null, which ShowPrizesAndEndVideo checks before it opens the
    // popup.
    PrizePlace::summary.AddAssets(Model()->PrizeDrawBag->CurrentPrizeDraws(), assets);
    return assets;
}

void UIPrizeDrawsSummaryPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Setup(*Model()->PrizeDrawBag, TemplateAssetLoader().get());
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmVictory, true, 1, true);
}

void UIPrizeDrawsSummaryPopupController::OnShowEnd() {
    Listen(View()->OnClickContinue, &UIPrizeDrawsSummaryPopupController::ContinueHandler);
}

void UIPrizeDrawsSummaryPopupController::OnHideEnd() {
    View()->Clear();
    UIController::OnHideEnd();
}

void UIPrizeDrawsSummaryPopupController::ContinueHandler() {
    Close();
    ShowEndVideo(Model()->IsWin);
}

void ShowPrizesAndEndVideo(const std::shared_ptr<PrizeDrawBag>& prizes, bool isWin) {
    // A null bag is treated like one without current prizes. The choice of video doesn't depend on
    // prizes, only on isWin.
    if (prizes && !prizes->CurrentPrizeDraws().empty())
        App().UIManager()->ShowPopup<UIPrizeDrawsSummaryPopupController>(ViewModelID::UIPrizeDrawsSummaryPopupView,
                                                                         isWin, prizes);
    else
        ShowEndVideo(isWin);
}

} // namespace Quarrow::Vexa
