#include "tournament/results/UIPrizeDrawsSummaryPopupController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "app/views/UIManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "runtime/motion/Tween.h"
#include "tournament/results/UIZentideEndGameVideoPopupController.h"

namespace Quarrow::Vexa {

const Registered<UIPrizeDrawsSummaryPopupView> registeredUIPrizeDrawsSummaryPopupView;

void UIPrizeDrawsSummaryPopupView::Fields(FieldList& f) {
    using View = UIPrizeDrawsSummaryPopupView;
    f("continueButton", &View::continueButton)("itemsRoot", &View::itemsRoot);
    f("itemSpawnRate", &View::itemSpawnRate)("playItemSpawnedSound", &View::playItemSpawnedSound);
    f("itemShowedSoundDelaySeconds", &View::itemShowedSoundDelaySeconds);
}

void UIPrizeDrawsSummaryPopupView::Setup(const PrizeDrawBag& prizes, Ref<IAssetLoader> loader) {
    if (!prizes.CurrentPrizeDraws().empty())
        App().Audio()->PlaySound(App().Audio()->Constants().zentidePrizeDrawSummary, 1);
    itemsRoot->Show(prizes.CurrentPrizeDraws(), prizes.CurrencyFormat(), PrizePlace::summary, loader, itemSpawnRate,
                    [this] { PlayItemSound(); });
}

void UIPrizeDrawsSummaryPopupView::PlayItemSound() {
    const auto play = [] { App().Audio()->PlaySound(App().Audio()->Constants().zentideSummaryItemShowed, 1); };
    if (!playItemSpawnedSound)
        return;
    if (itemShowedSoundDelaySeconds > 0)
        Tween::Delay(itemShowedSoundDelaySeconds, play).OwnedBy(*this);
    else
        play();
}

ViewAssets UIPrizeDrawsSummaryPopupController::GetRequestedAssets() {
    ViewAssets assets;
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
    using enum UIZentideEndModel::VideoType;
    Close();
    App().UIManager()->ShowPopup<UIZentideEndGameVideoPopupController>(ViewModelID::UIZentideEndGameVideoPopupView,
                                                                       Model()->IsWin ? WinVideo : LoseVideo);
}

} // namespace Quarrow::Vexa
