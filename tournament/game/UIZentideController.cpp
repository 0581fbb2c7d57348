/*
 * Drives the tournament's playing view from the engine's gate events, the tournament's prizes and
 * player counts, and the session's status. SubscribeToView wires the engine and the view, while
 * OnShowStart sets up the screen and then follows the session. A gate's results go into the
 * transition controller when the gate finishes, and the engine's transition events run and reset
 * that controller. A win and a block-out both pass through Decide, which lets the first of them
 * through; from then on isDecided also silences the disconnect popup and the leave button.
 */
#include "tournament/game/UIZentideController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/location/LocationManager.h"
#include "app/media/AudioManager.h"
#include "app/views/loading/TemplateAssetLoader.h"
#include "backend/ConfigManager.h"
#include "engine/DravixEngine.h"
#include "game/board/DravixHub.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "themes/framework/DravixTheme.h"
#include "tournament/ZentideManager.h"
#include "tournament/game/PrizeToasts.h"
#include "tournament/game/ZentideBlockOutWidget.h"
#include "tournament/prizes/TemplatePrizeDrawView.h"
#include "ui/playing/GameplayUIEffects.h"
#include "ui/widgets/ConnectivityIndicatorWidget.h"

namespace Quarrow::Vexa {

namespace {
/// How long the screen takes to clear at the end of a game.
constexpr float endFadeDuration = 0.5f;
} // namespace

ViewAssets UIZentideController::GetRequestedAssets() {
    ViewAssets assets;
    if (const auto& prizes = App().ZentideManager()->PrizeDrawBag())
        PrizePlace::AddAllAssets(prizes->AllPrizeDraws(), assets);
    return assets;
}

void UIZentideController::OnSetupController() {
    // The cast gives null for a session of another kind; OnShowStart then stops after the base
    // class's part.
    zentideSession = std::dynamic_pointer_cast<ZentideSession>(App().MultiplayerManager()->MultiplayerSession());
}

// The showing

void UIZentideController::OnShowStart() {
    UIGameplayController::OnShowStart();
    if (!HasGame() || !zentideSession)
        return;
    // The order matters: SetupScreen resets the block-out widget, so a waiting block-out must run
    // after it. FollowSession comes between them, so a game that is already won is decided first
    // and the waiting block-out then does nothing.
    SetupScreen();
    FollowSession();
    if (const Action blockOut = std::exchange(waitingBlockOut, nullptr))
        blockOut();
}

void UIZentideController::SetupScreen() {
    const MinigameManager& session = *App().MinigameManager();
    const ZentideManager& tournament = *App().ZentideManager();
    View()->Setup(session.MainPlayerHub()->Theme()->ThemeBehaviour(), *ConfigManager::Active().zentideGameSettings,
                  session.DravixData());
    // Setup has just shown everything; the timer and the trials label go away again until
    // StartGateHandler calls ShowUI for the first gate.
    View()->HideUI();
    View()->ZentideBlockOutWidget()->Reset();
    View()->ConnectivityIndicatorWidget()->Setup(App().MultiplayerManager()->RealtimeServer());
    SetPlayersLeft(tournament.GlobalActivePlayers(), tournament.LocalActivePlayers());
}

void UIZentideController::OnShowEnd() {
    UIGameplayController::OnShowEnd();
    Listen(View()->OnClickLeave, [this] {
        if (!isDecided)
            AskToLeave("UILeaveCupPopupView");
    });
}

void UIZentideController::OnHideStart() {
    UIGameplayController::OnHideStart();
    View()->ConnectivityIndicatorWidget()->Teardown(App().MultiplayerManager()->RealtimeServer());
}

void UIZentideController::StartCountDown() {
    // A waiting block-out and a lost link do not set isDecided, so the states are tested one by
    // one.
    if (zentideSession
        && (waitingBlockOut || zentideSession->IsDisconnected()
            || zentideSession->CurrentSessionStatus() == ZentideStatus::ZentideYouWin))
        return;
    UIGameplayController::StartCountDown();
    App().Audio()->PlaySound(App().Audio()->Constants().zentideMatchStart, 1);
}

void UIZentideController::SubscribeToView() {
    UIGameplayController::SubscribeToView();
    ZentideManager& tournament = *App().ZentideManager();
    if (const std::shared_ptr<PrizeDrawBag>& prizes = tournament.PrizeDrawBag()) {
        View()->PrizeToasts()->Setup(prizes->CurrencyFormat(), TemplateAssetLoader().get());
        Listen(prizes->OnPrizeDrawAchieved,
               [this](const Config::PrizeDraw& prizeDraw) { View()->PrizeToasts()->Announce(prizeDraw); });
    }
    Listen(View()->OnStartFrenzyTime, [this] { View()->VisualEffects()->StartFrenzyTimeHandler(); });
    Listen(View()->OnClickBlockOutContinue, [this] { OnClickBlockOutContinue(); });
    Listen(tournament.OnCountersUpdate,
           [this](int global, int, int local, int) { CountersUpdateHandler(global, local); });

    dravixHub = App().MinigameManager()->MainPlayerHub();
    Engine::DravixEngineObservables& bus = dravixHub->Player().Engine().Observables();
    bus.OnStartGate.Add(this, [this](int gate, int totalGates, int, int, float duration) {
        StartGateHandler(gate, totalGates, duration);
    });
    bus.OnUpdateGateProgress.Add(this, &UIZentideController::UpdateProgressHandler);
    bus.OnFinishGate.Add(this, [this](int gate, int totalGates, auto, int penaltyAmount, bool willBlockOut) {
        FinishTrialHandler(gate, totalGates, penaltyAmount, willBlockOut);
    });
    bus.OnStartGateTransition.Add(this, [this](float) { StartTrialTransitionHanlder(); });
    bus.OnEndGateTransition.Add(this, &UIZentideController::FinishTrialTransitionHandler);
    bus.OnUpdateGateScore.Add(this,
                              [this](int, int, int score, int scoreGoal) { UpdateGateScoreHandler(score, scoreGoal); });
}

void UIZentideController::UnSubscribeToView() {
    UIGameplayController::UnSubscribeToView();
    View()->PrizeToasts()->Clear();
}

// The gates

void UIZentideController::StartGateHandler(int gateNumber, int totalGates, float duration) {
    // Cleared before the early return, so that each gate can enter frenzy time afresh.
    isFrenzyTime = false;
    if (gateNumber != 1)
        return; // the break has announced it
    View()->ShowUI();
    View()->SetupUpcomingTrial(gateNumber, totalGates, duration);
}

void UIZentideController::UpdateProgressHandler(float time, float totalTime) {
    // Rounded down to whole seconds: with a total of 90 and 14.5 gone, 75.5 becomes 75, which is
    // shown as 1 minute and 15 seconds.
    const int left = int(std::floor(totalTime - time));
    View()->SetTimer(left / 60, left % 60, isFrenzyTime, true);
}

void UIZentideController::UpdateGateScoreHandler(int score, int scoreGoal) {
    // The goal must be exceeded: with a goal of 100, a score of 100 does nothing and 101 starts
    // frenzy time. The flag is set at that moment, so a later 120 does not start it again.
    if (score > scoreGoal && !std::exchange(isFrenzyTime, true))
        View()->StartFrenzyTime();
}

void UIZentideController::FinishTrialHandler(int gateNumber, int totalGates, int penaltyAmount, bool willBlockOut) {
    if (isFrenzyTime)
        View()->FinishFrenzyTime();
    // After the last gate, a player who is still in sees that others are finishing; Decide takes
    // this away again.
    if (gateNumber == totalGates && !willBlockOut && !isDecided)
        View()->ToggleOthersFinishing(true);
    const ZentideManager& tournament = *App().ZentideManager();
    // The values are gathered here, at the gate's end, while Run comes with the engine's
    // transition event. The penalty is passed as a mere yes or no: an amount of 3 becomes true.
    ZentideTransitionController()->Setup({gateNumber, gateNumber == totalGates, penaltyAmount > 0, willBlockOut,
                                          LocationManager::PlayersCity(), tournament.BeatenPlayers(),
                                          tournament.InitialPlayersInLocation(), tournament.FirstPosition(),
                                          tournament.SecondPosition(), tournament.ThirdPosition()});
}

// What the session tells

/// The link may be lost, or the game be won, before the screen appears.
void UIZentideController::FollowSession() {
    Listen(zentideSession->OnSessionStatusChanged, [this](ZentideStatus) { UpdateSessionStatus(); });
    Listen(zentideSession->OnDisconnected, &UIZentideController::ProcessDisconnect);
    if (const std::optional<DisconnectedInfo>& info = zentideSession->DisconnectedInfo())
        ProcessDisconnect(*info);
    UpdateSessionStatus();
}

void UIZentideController::UpdateSessionStatus() {
    if (zentideSession->CurrentSessionStatus() == ZentideStatus::ZentideYouWin)
        ProcessWin();
}

void UIZentideController::ProcessDisconnect(const DisconnectedInfo& info) {
    if (isDecided)
        return;
    App().Analytics()->SendZtMiniGamePopupError(info.details);
    // An open popup, such as the one that asks about leaving, must not stay beside the disconnect
    // popup.
    ClosePopup();
    App().ZentideManager()->StopStats();
    App().MultiplayerManager()->ShowDisconnectPopup(info, [] { App().ResetApp(); });
}

bool UIZentideController::Decide() {
    // The exchange tests and sets in one step: the first caller gets true and goes on, a later one
    // gets false and must do nothing.
    if (std::exchange(isDecided, true))
        return false;
    ClosePopup();
    View()->ToggleOthersFinishing(false);
    return true;
}

void UIZentideController::ProcessWin() {
    if (!Decide())
        return;
    ZentideTransitionController()->Hold(); // a next gate would undo the fade
    View()->StartRoundBreak(endFadeDuration, Model()->OnWinAnimationFinish);
}

void UIZentideController::ShowBlockOut(const Profile::Player& player, const std::string& location, int beatenPlayers,
                                       int totalPlayers, bool blockoutWithGarbage) {
    if (Showing() < Progress::Shown) {
        // The lambda holds copies of the player and the location, as the references may be gone
        // when the screen appears. A later call before then replaces this one.
        waitingBlockOut = [=, this] {
            ShowBlockOut(player, location, beatenPlayers, totalPlayers, blockoutWithGarbage);
        };
        return;
    }
    // Decide comes last in the test, so that a screen that is no longer shown is not marked as
    // decided.
    if (Showing() != Progress::Shown || !Decide())
        return;
    ZentideTransitionController()->Stop();
    View()->VisualEffects()->ToggleAlerts(false);
    View()->ZentideBlockOutWidget()->Setup(player, location, beatenPlayers, totalPlayers, blockoutWithGarbage,
                                           Model()->OnBlockoutContinueClicked);
    // The two continuations are separate: this one follows the fade, the widget's follows a click
    // on its button.
    View()->StartRoundBreak(endFadeDuration, Model()->OnBlockoutAnimationFinish);
}

} // namespace Quarrow::Vexa
