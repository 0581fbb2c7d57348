#include "game/session/VantorGameController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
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

std::int32_t VantorGameController::GetEngineSeed() const {
    return App().MultiplayerManager()->MatchData().value().roomConfig.engineSeed;
}

void VantorGameController::Initialize() {
    TakeMatch();
    BaseGameController::Initialize();
    ShowScreen();
    ScheduleStart();
    ReportToServer();
    FollowSession();
}

void VantorGameController::TakeMatch() {
    vantorSession = std::dynamic_pointer_cast<VantorSession>(App().MultiplayerManager()->MultiplayerSession());
    if (vantorSession && report.HasLink())
        return;
    if (!vantorSession || !vantorSession->IsDisconnected()) // else the player has been told
        UIMultiplayerGameController::ShowConnectionError("");
    throw VexaException("There is no match for a battle");
}

void VantorGameController::ShowScreen() {
    screen = App().UIManager()->ShowScreen<UIMultiplayerGameController>(
        ViewModelID::UIMultiplayerGameView,
        GameplayActions{.OnClickPauseButton = WhileItLasts(&VantorGameController::ClickPauseHandler),
                        .OnClickResumeButton = WhileItLasts(&VantorGameController::UnPauseGame),
                        .OnClickQuitButton = WhileItLasts(&VantorGameController::ClickQuitHandler)});
}

void VantorGameController::ScheduleStart() {
    constexpr float secondsWithoutStartTime = 5;
    const double startTime = vantorSession->StartGameTime();
    if (startTime > 0)
        Tween::Delay(float(startTime - Time::UnscaledNow()), [this] { StartOnTime(); }).Unscaled().OwnedBy(*this);
    else
        Tween::Delay(secondsWithoutStartTime, [this] { StartEngine(); }).OwnedBy(*this);
}

void VantorGameController::StartOnTime() {
    if (vantorSession->Verdict() || vantorSession->IsDisconnected())
        return;
    if (screen && screen->IsUIEnabled())
        StartEngine();
    else
        App().MultiplayerManager()->ShowMatchErrorPopup(Server::MatchMakingError::AlreadyStarted,
                                                        WhileItLasts(&VantorGameController::ClickQuitHandler));
}

void VantorGameController::ReportToServer() {
    report.Follow(PlayerEngine());
    Engine::DravixEngineObservables& bus = PlayerEngine().Observables();
    bus.OnGameOver.Add(this, [this](auto) { report.GameOver(PlayerEngine().Step(), false); });
    bus.OnEndVantorTransition.Add(this, [this] {
        if (screen)
            screen->EndGoVantor();
        App().MinigameManager()->HideGoVantor();
    });
}

void VantorGameController::FollowSession() {
    vantorSession->OnDisconnected.Add(this, [](const DisconnectedInfo&) { App().PlayerInputManager()->TearDown(); });
    vantorSession->OnCurrentPlayerLose.Add(this, &VantorGameController::DecidedHandler);
    vantorSession->OnCurrentPlayerWin.Add(this, &VantorGameController::DecidedHandler);
}

void VantorGameController::DecidedHandler() {
    App().PlayerInputManager()->TearDown();
    StopEngine();
}

void VantorGameController::ClickPauseHandler() {
    SetGesturesEnabled(false);
}

void VantorGameController::UnPauseGame() {
    SetGesturesEnabled(true);
}

void VantorGameController::ClickQuitHandler() {
    report.Exit();
    FinishVantor();
    App().Analytics()->ClearInstanceId();
    ShowHomeScreen();
    TearDown();
}

void VantorGameController::FinishVantor() {
    LogEngineResults();
    StopEngine();
    App().MultiplayerManager()->DestroyServerConnection();
}

} // namespace Quarrow::Vexa
