/*
 * Builds a game for one local player, step by step: engine, camera, hub, input and fault
 * listeners, each resting on what came before. Starting and stopping only set a flag and raise an
 * event; the steps of the engine are driven from outside, by MinigameManager. TearDown takes
 * things apart in the opposite direction, input first and engine last, and then raises OnQuitGame,
 * on which the owner lets go of the controller.
 */
#include "game/session/BaseGameController.h"

#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/log/L.h"
#include "app/media/AudioManager.h"
#include "app/pools/VexaPoolManager.h"
#include "backend/ConfigManager.h"
#include "game/board/DravixHub.h"
#include "game/board/PlayerGridView.h"
#include "game/input/BaseGestureControl.h"
#include "game/input/GestureController.h"
#include "game/input/PlayerInputManager.h"
#include "game/session/MinigameManager.h"
#include "protocol/config.h"
#include "realtime/debug/RealTimeLogger.h"
#include "runtime/drawing/Camera.h"
#include "runtime/format/Format.h"
#include "themes/camera/CameraController.h"
#include "themes/framework/DravixThemeData.h"
#include "themes/framework/DravixThemeSelector.h"

namespace Quarrow::Vexa {

void BaseGameController::Initialize() {
    CreateEngine();
    SetupLogger();
}

void BaseGameController::CreateEngine() {
    RealTimeLogger::Instance().Log("Data");
    const MinigameManager& session = *App().MinigameManager();
    // Asked for once and handed to both the engine and the hub. A second call could give another
    // number, since the solo game draws its seed at random.
    const std::int32_t seed = GetEngineSeed();
    battleEngine =
        std::make_shared<Engine::BattleEngine>(1, seed, session.DravixData(), Engine::DravixEngineOptions::SafeMode);
    RealTimeLogger::Instance().Log("TotalPlayers:1");
    SetupCamera();
    CreateHub(seed);
    // Needs the hub, whose matrix view and theme it passes on, as well as the engine.
    BindInput();
    session.PlayerGrid()->AddPlayerHub(playerHub, 0);
    WatchForFaults();
}

void BaseGameController::SetupCamera() const {
    const MinigameManager& session = *App().MinigameManager();
    const Config::PlayerGridSettings& grid = *ConfigManager::Active().playerGridSettings;
    session.CameraController()->Setup(float(grid.dragSensitivity), float(grid.zoomOutOffset),
                                      float(grid.zoomAnimationDuration));
    session.PlayerGrid()->Setup(Camera::Main(), {10, 10},
                                {float(grid.positionOffsetX), float(grid.positionOffsetY), 0});
}

void BaseGameController::CreateHub(std::int32_t seed) {
    const MinigameManager& session = *App().MinigameManager();
    const auto themeData = session.ThemeSelector()->GetPlayerTheme();
    L::Method("currentTheme.name:" + themeData->Name());
    playerHub = Instantiate(session.DravixHubTemplate());
    playerHub->Setup(0, HubComponents::NextQueue | HubComponents::Holder, battleEngine->CurrentPlayer(), seed,
                     session.DravixData(), themeData, session.CameraController(), App().PoolManager(), App().Audio());
}

void BaseGameController::BindInput() const {
    PlayerInputManager& input = *App().PlayerInputManager();
    input.Setup(ConfigManager::Active().gestureControlTemplates, PlayerEngine(), playerHub->MatrixView(),
                playerHub->Theme());
    input.AddEventsToEngine(*battleEngine, PlayerEngine(), App().MinigameManager()->CameraController());
}

void BaseGameController::WatchForFaults() {
    Engine::DravixEngineObservables& bus = PlayerEngine().Observables();
    // Both notifications end in ProcessEngineError, so only the first of them is reported. Rule
    // faults below are merely logged and don't use up that one report.
    bus.OnGameOverStateNotification.Add(this, [this] { ProcessEngineError("GameOver"); });
    bus.OnProcessingLockNotification.Add(this, [this] { ProcessEngineError("ProcessingLock"); });
    PlayerEngine().OnRuleFault.Add(this, [](const std::string& fault) { L::Error("DravixEngine", fault); });
}

void BaseGameController::SetupLogger() {
    // Made in place only now, because it needs the observables of an engine that doesn't exist
    // when the controller is constructed.
    engineLogger.emplace(
        PlayerEngine().Observables(), [](const std::string& line) { L::Group("Logger", line); },
        Engine::EventLoggerSet::None);
}

void BaseGameController::StartEngine() {
    if (!battleEngine)
        return;
    // Set before the event, so that listeners already find EngineRunning() true.
    engineRunning = true;
    OnEngineStarted();
}

// Raises its event even if the engine wasn't running, for example when TearDown follows an earlier
// stop. Listeners must bear being called twice.
void BaseGameController::StopEngine() {
    engineRunning = false;
    OnEngineStopped();
}

void BaseGameController::SetGesturesEnabled(bool enabled) const {
    GestureController& gestures = *App().GestureController();
    if (!enabled && PlayerEngine().IsSoftDropping())
        gestures.GestureControl()->CallSoftDropEnd(); // the key or the finger may lift while gestures are off
    gestures.SetGestureEnabled(enabled);
}

void BaseGameController::TearDown() {
    // A listener of OnQuitGame may drop the last other pointer to this controller, as
    // MinigameManager does, while this method and the event are still running.
    const auto keptToTheEnd = shared_from_this();
    App().Audio()->StopAllSFX();
    App().PlayerInputManager()->TearDown();
    // Comes before ClearEngine, so that listeners of OnEngineStopped can still read the engine and
    // the hub.
    StopEngine();
    ClearEngine();
    OnQuitGame();
}

void BaseGameController::ClearEngine() {
    // The member is emptied before the hub is disposed of, so a second call finds nothing to do. A
    // game whose Initialize broke off before there was a hub gets through here too.
    if (const Ref<DravixHub> hub = std::exchange(playerHub, nullptr)) {
        hub->Dispose();
        hub->Object().Destroy();
    }
    battleEngine.reset(); // after the hub, whose views refer to the engine's pieces
}

void BaseGameController::ProcessEngineError(std::string_view reason) {
    // The exchange sets the flag and returns its old value: false on the first call, which
    // reports, and true on later ones, which don't.
    if (!std::exchange(isErrorReported, true))
        App().ErrorManager()->Error("EngineError! reason:" + std::string(reason));
}

void BaseGameController::LogEngineResults() const {
    const Engine::DravixEngineObservables& bus = PlayerEngine().Observables();
    L::Method(bus.GetMetricsReport());
    // A copy, since the popup's action keeps the list and may run when the engine is already gone.
    const std::vector<CaughtException> caught(bus.Exceptions().begin(), bus.Exceptions().end());
    if (caught.empty())
        return;

    const Ref<ErrorManager> errors = App().ErrorManager();
    const int count = int(caught.size());
    errors->ErrorPopup("DravixEngine Exceptions",
                       Format("The DravixEngine captured {0} exceptions on its events.", count), "", "Continue",
                       [errors, caught] {
                           for (const CaughtException& exception : caught)
                               errors->ShowExceptionPopup("Exception", exception.message, exception.trace);
                       });
    // Logs the exceptions at once, whether or not the player presses the button of the popup.
    // Counting starts at 1, so the first of three reads "1/3".
    for (int position = 1; const CaughtException& exception : caught)
        errors->Error(
            Format("Captured Exception {0}/{1}\n{2}\n\n{3}", position++, count, exception.message, exception.trace));
}

} // namespace Quarrow::Vexa
