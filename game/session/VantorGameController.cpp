/*
 * Runs a battle by joining three parts: the match session, the engine and the playing screen.
 * Initialize finds the session, shows the screen, sets a timer for the start and then subscribes
 * to the engine and the session. From there on events drive it: the engine's game over goes into
 * the report, and the session's verdict stops the engine. Quitting is a path of its own, which
 * reports the exit and takes the controller down.
 */
#include "game/session/VantorGameController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "game/input/PlayerInputManager.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "realtime/match/VantorSession.h"
#include "runtime/core/Time.h"
#include "runtime/motion/Tween.h"
#include "ui/playing/UIMultiplayerGameController.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

// The cast gives null when there is no session or one of another kind, so RequireMatch comes
// before anything that uses it. The screen is shown before the start is scheduled, since
// StartOnTime looks at it.
void VantorGameController::Initialize() {
    vantorSession = std::dynamic_pointer_cast<VantorSession>(App().MultiplayerManager()->MultiplayerSession());
    RequireMatch(vantorSession.get());
    MatchGameController::Initialize();
    ShowScreen();
    ScheduleStart();
    FollowEngine();
    FollowSession();
}

void VantorGameController::ShowScreen() {
    screen = App().UIManager()->ShowScreen<UIMultiplayerGameController>(
        ViewModelID::UIMultiplayerGameView,
        GameplayActions{.OnClickPauseButton = WhileItLasts(&VantorGameController::ClickPauseHandler),
                        .OnClickResumeButton = WhileItLasts(&VantorGameController::UnPauseGame),
                        .OnClickQuitButton = WhileItLasts(&VantorGameController::ClickQuitHandler)});
}

// The delay is what remains until the start time: with a start at 130 and a clock at 127.5, it is
// 2.5 seconds. A start time of zero or less counts as none. The engine then starts after 5
// seconds, without the checks of StartOnTime.
void VantorGameController::ScheduleStart() {
    constexpr float secondsWithoutStartTime = 5;
    const double startTime = vantorSession->StartGameTime();
    if (startTime > 0)
        Tween::Delay(float(startTime - Time::UnscaledNow()), [this] { StartOnTime(); }).Unscaled().OwnedBy(*this);
    else
        Tween::Delay(secondsWithoutStartTime, [this] { StartEngine(); }).OwnedBy(*this);
}

// The battle may be decided or the connection lost while the timer runs, and then nothing starts.
// If the screen isn't enabled by now, the player gets an error, whose handler quits the battle.
void VantorGameController::StartOnTime() {
    if (vantorSession->Verdict() || vantorSession->IsDisconnected())
        return;
    if (screen && screen->IsUIEnabled())
        StartEngine();
    else
        App().MultiplayerManager()->ShowMatchErrorPopup(Server::MatchMakingError::AlreadyStarted,
                                                        WhileItLasts(&VantorGameController::ClickQuitHandler));
}

void VantorGameController::FollowEngine() {
    report.Follow(PlayerEngine());
    Engine::DravixEngineObservables& bus = PlayerEngine().Observables();
    // A player's own game over doesn't end the battle. The screen waits for the others, and
    // UpdateSessionStatus stops the engine once there is a verdict.
    bus.OnGameOver.Add(this, [this](auto) {
        report.GameOver(PlayerEngine().Step(), false);
        if (screen)
            screen->WaitForOthers();
    });
    bus.OnEndVantorTransition.Add(this, [this] {
        if (screen)
            screen->EndGoVantor();
        App().MinigameManager()->HideGoVantor();
    });
}

void VantorGameController::FollowSession() {
    vantorSession->OnSessionStatusChanged.Add(this, [this](VantorStatus) { UpdateSessionStatus(); });
}

/// The server tells the verdict first, and then the result. Nothing follows that.
void VantorGameController::UpdateSessionStatus() {
    // A lost connection ends the input but leaves the engine running. This runs at each change of
    // status, so the calls here can repeat, once for the verdict and again for the result.
    if (vantorSession->IsDisconnected() || vantorSession->Verdict())
        App().PlayerInputManager()->TearDown();
    if (!vantorSession->Verdict())
        return;
    StopEngine();
    if (vantorSession->VantorSessionResult())
        HangUp();
}

void VantorGameController::ClickPauseHandler() {
    SetGesturesEnabled(false);
}

void VantorGameController::UnPauseGame() {
    SetGesturesEnabled(true);
}

// TearDown has to stay last: the manager lets go of this controller at its end, so no member may
// be used afterwards. The exit is reported before the instance id is cleared.
void VantorGameController::ClickQuitHandler() {
    report.Exit();
    Finish();
    App().Analytics()->ClearInstanceId();
    ShowHomeScreen();
    TearDown();
}

} // namespace Quarrow::Vexa
