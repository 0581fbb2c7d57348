/*
 * Polls the server for the final leaderboards while a victory animation plays, then opens the
 * winners' screen. Showing the popup starts two things at once: a chain of requests, first for the
 * global board and then for the local one, and a delay as long as the animation. Whichever ends
 * last gets through CheckLeaderboards, which hands both boards over. The retries for both boards
 * draw on one counter. When it is used up, or no board ids are known, GiveUp opens a popup that
 * leads home.
 */
#include "tournament/results/UIWinnersLoadingPopupController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/media/AudioManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/format/Format.h"
#include "runtime/motion/Animator.h"
#include "tournament/ZentideManager.h"
#include "tournament/results/UIZentideWinnerPopupController.h"
#include "ui/screens/Navigation.h"
#include "ui/widgets/LoadingWidgetController.h"

namespace Quarrow::Vexa {

using Protocol::Leaderboard::LeaderboardStatus;

const Registered<UIWinnersLoadingPopupView> registeredUIWinnersLoadingPopupView;

// The view

void UIWinnersLoadingPopupView::Fields(FieldList& f) {
    using View = UIWinnersLoadingPopupView;
    f("winUI", &View::winUI)("winAnimationClip", &View::winAnimationClip)("winAnimator", &View::winAnimator);
    f("outAnimationTriggerName", &View::outAnimationTriggerName);
    f("loadingWidgetController", &View::loadingWidgetController);
}

float UIWinnersLoadingPopupView::PlayWinAnimation() {
    // Switching the object off and on makes the animation start over, even if the object was
    // active already.
    winUI->SetActive(false);
    winUI->SetActive(true);
    if (loadingWidgetController)
        loadingWidgetController->ShowWidget(float(ConfigManager::Active().settings->zentideWinnerLoadingDelay));
    return winAnimationClip->LengthOn(*winUI);
}

void UIWinnersLoadingPopupView::PlayOutAnimation() {
    winAnimator->SetTrigger(outAnimationTriggerName);
    if (loadingWidgetController)
        loadingWidgetController->HideWidget(0);
}

// Coming and going

void UIWinnersLoadingPopupController::OnShowStart() {
    UIController::OnShowStart();
    RequestGlobalLeaderboard();
    // While this is false, CheckLeaderboards opens nothing, even with both boards in.
    animationFinish = false;
    Tween::Delay(View()->PlayWinAnimation(), [this] { FinishAnimation(); }).OwnedBy(*this);
    // With a limit of 3, the first request counts to 1 and is set back to 0 here, so three more
    // can follow and the fifth attempt gives up.
    currentLeaderboardRequests = 0; // so the request above is one more than the limit
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmVictory, true, 1, true);
    audio.PlaySound(audio.Constants().zentideTrialCompleteWin, 1);
}

void UIWinnersLoadingPopupController::OnHideStart() {
    UIController::OnHideStart();
    // A retry that is still waiting would otherwise send its request after the popup has begun to
    // leave.
    leaderboardRequestDelay.Cancel();
    View()->PlayOutAnimation();
}

// The leaderboards

void UIWinnersLoadingPopupController::RequestGlobalLeaderboard() {
    if (!App().ZentideManager()->HasLeaderboardIds())
        return GiveUp("The match has named no leaderboards");
    if (MayRequestAgain())
        RequestLeaderboard(App().ZentideManager()->ZentMatchMakerInfo()->globalLeaderboardId,
                           &UIWinnersLoadingPopupController::OnGlobalLeaderboard);
}

void UIWinnersLoadingPopupController::OnGlobalLeaderboard(const Leaderboard* answer) {
    if (!answer || answer->leaderboardStatus != LeaderboardStatus::Closed)
        return RequestLater(&UIWinnersLoadingPopupController::RequestGlobalLeaderboard);
    globalLeaderboard = *answer;
    const std::shared_ptr<PrizeDrawBag> prizes = App().ZentideManager()->PrizeDrawBag();
    if (prizes && ZentideManager::CanHearOfPrizes())
        prizes->CheckLeaderboardPrizeDraws(globalLeaderboard->positions);
    RequestLocalLeaderboard();
    // Positions start at 0, so the first place is sent as 1. An unset winner flag counts as no
    // win.
    if (const auto& own = globalLeaderboard->requestedPlayerInfo; own && own->winner == true)
        App().Analytics()->SendZentideWinPosition(own->position + 1);
}

void UIWinnersLoadingPopupController::RequestLocalLeaderboard() {
    RequestLeaderboard(App().ZentideManager()->ZentMatchMakerInfo()->localLeaderboardId,
                       &UIWinnersLoadingPopupController::OnLocalLeaderboard);
}

void UIWinnersLoadingPopupController::OnLocalLeaderboard(const Leaderboard* answer) {
    // Unlike the global board, this one is taken whatever its status. The retry is counted here
    // because RequestLocalLeaderboard doesn't count itself.
    if (!answer) {
        if (MayRequestAgain())
            RequestLater(&UIWinnersLoadingPopupController::RequestLocalLeaderboard);
        return;
    }
    localLeaderboard = *answer;
    CheckLeaderboards();
}

void UIWinnersLoadingPopupController::RequestLeaderboard(const std::string& leaderboardId, Answer answer) {
    App().ServerConnection()->RequestZentWinnersLeaderboardById(leaderboardId,
                                                                [self = Ref(this), answer](const Leaderboard* board) {
                                                                    // The controller may be gone, or not in the Shown
                                                                    // state, when the answer comes. The answer is then
                                                                    // dropped.
                                                                    if (self && self->Showing() == Progress::Shown)
                                                                        (self.Get()->*answer)(board);
                                                                });
}

void UIWinnersLoadingPopupController::RequestLater(Request request) {
    // The integer division drops the remainder: 2500 ms waits 2 seconds, and anything below 1000
    // ms gives a delay of 0.
    const int wholeSeconds = ConfigManager::Active().settings->zentideWinnerLeaderboardUpdateRateMs / 1000;
    leaderboardRequestDelay =
        Tween::Delay(float(wholeSeconds), [this, request] { (this->*request)(); }).Keyed(*this, "FetchWinners");
}

bool UIWinnersLoadingPopupController::MayRequestAgain() {
    const int mostRequests = ConfigManager::Active().settings->zentideWinnerLeaderboardRetries;
    if (currentLeaderboardRequests >= mostRequests) {
        GiveUp(Format("Leaderboard status is still open. Max retries {0} reached", mostRequests));
        return false;
    }
    ++currentLeaderboardRequests;
    return true;
}

// The ways out

void UIWinnersLoadingPopupController::FinishAnimation() {
    // GoHome can get here before the delay has run out. The exchange makes the later call return,
    // so the event isn't raised twice.
    if (std::exchange(animationFinish, true))
        return;
    CheckLeaderboards();
    OnTransitionInFinished();
}

void UIWinnersLoadingPopupController::CheckLeaderboards() {
    if (!CanShowLeaderboards())
        return;
    const auto winners =
        App().UIManager()->ShowScreen<UIZentideWinnerPopupController>(ViewModelID::UIZentideWinnerPopupView);
    winners->Setup(*globalLeaderboard, *localLeaderboard);
    // This popup stays until the winners' view has loaded, and closes only then.
    winners->OnViewLoaded = [self = Ref(this)] {
        if (self)
            self->Close();
    };
}

void UIWinnersLoadingPopupController::GiveUp(const std::string& reason) {
    L::Error(reason);
    const auto goHome = [self = Ref(this)] {
        if (self)
            self->GoHome();
    };
    App().MultiplayerManager()->ShowDisconnectPopup(reason, goHome);
}

void UIWinnersLoadingPopupController::GoHome() {
    // Raises OnTransitionInFinished even if the victory is still playing, so its listeners hear of
    // it on this way out too.
    FinishAnimation();
    Close();
    ShowHomeScreen();
}

} // namespace Quarrow::Vexa
