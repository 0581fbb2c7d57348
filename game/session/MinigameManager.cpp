/*
 * Holds the one game being played: finds its rules, has its controller made, and drives the engine
 * in steps of fixed length from Update. Start puts the new rules in place before the controller is
 * set up and restores the old ones if that fails. An ending takes a detour: EndGame calls the
 * controller's TearDown, whose OnQuitGame leads back to TearDown here, which lets the controller
 * go. The clock, nextStepTime and isPaused together decide when a step is due.
 */
#include "game/session/MinigameManager.h"

#include "app/core/AppManager.h"
#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "config/RuleSets.h"
#include "game/board/DravixHub.h"
#include "game/board/PlayerGridView.h"
#include "game/session/BaseGameController.h"
#include "realtime/match/MultiplayerManager.h"
#include "runtime/drawing/Camera.h"
#include "runtime/motion/AnimationPlayer.h"
#include "themes/camera/CameraController.h"
#include "themes/framework/DravixThemeSelector.h"

#include <tuple>

namespace Quarrow::Vexa {
namespace {

const Registered<MinigameManager> registeredMinigameManager;

} // namespace

MinigameManager::MinigameManager() = default;
MinigameManager::~MinigameManager() = default;

void MinigameManager::Fields(FieldList& f) {
    f("themeSelector", &MinigameManager::themeSelector)("playerGrid", &MinigameManager::playerGrid);
    f("dravixHubTemplate", &MinigameManager::dravixHubTemplate);
    f("goVantorAnimation", &MinigameManager::goVantorAnimation);
}

void MinigameManager::Initialize(const ManagerData&) {
    const std::string dashes(40, '-');
    L::Class(dashes);
    L::Class("DravixEngine.Hash: " + std::string(Engine::DravixEngine::Hash));
    L::Class(dashes);
    cameraController = Camera::Main()->Object().GetComponent<Theme::CameraController>();
}

void MinigameManager::StartMinigame(Config::GameMode mode) {
    switch (mode) {
    case Config::GameMode::Marathon:
        return StartMinigame(std::string(ConfigManager::Active().settings->defaultDravixDataSolo));
    case Config::GameMode::Vantor:
        return StartMatch(Engine::GameMode::Vantor);
    case Config::GameMode::Zentide:
        return StartMatch(Engine::GameMode::Zentide);
    case Config::GameMode::Replay:
        // The empty id stands for the rules already held, those of the last game. If there are
        // none, Start throws.
        return StartMinigame(std::string());
    }
}

void MinigameManager::StartMatch(Engine::GameMode mode) {
    const std::optional<MatchData>& match = App().MultiplayerManager()->MatchData();
    if (!match)
        return SetupGameController(mode); // which tells the player
    // Checked before Start changes anything. A match without rules passes this point and is
    // refused by Start.
    if (match->rules)
        Config::CheckMode(*match->rules, match->ruleSetId, mode);
    Start(match->ruleSetId, match->rules);
}

void MinigameManager::StartMinigame(const std::string& id) {
    Start(id, id.empty() ? dravixData : CreateDravixData(id));
}

void MinigameManager::Start(const std::string& id, std::shared_ptr<const Engine::DravixData> rules) {
    if (!rules)
        throw VexaException("There are no rules for this game");

    // The new rules must be in place during the set-up, because the controller reads them through
    // DravixData(). The old pair is kept so that a failed start doesn't leave an id and rules that
    // were never played.
    const auto last = std::pair(dravixDataId, dravixData);
    std::tie(dravixDataId, dravixData) = std::pair(id, rules);
    try {
        SetupGameController(rules->gameMode);
    } catch (...) {
        std::tie(dravixDataId, dravixData) = last;
        throw;
    }
    gameController->OnEngineStarted.Add(this, &MinigameManager::EngineStartedHandler);
    gameController->OnEngineStopped.Add(this, &MinigameManager::EngineStoppedHandler);

    eventCounter = std::make_unique<Engine::EventCounter>(MainPlayerEngine().Observables());
    eventCounter->SetEnabled(true);

    // The first step falls due one step length after the clock's zero. The pause flag is cleared
    // because the TearDown of the game before has set it.
    nextStepTime = dravixData->StepTime();
    isPaused = false;
    App().OnResetAppToHome.Add(this, &MinigameManager::AppRestartToHomeHandler);
}

std::shared_ptr<const Engine::DravixData> MinigameManager::CreateDravixData(std::string_view id) {
    return Config::CreateDravixData(ConfigManager::Active(), id);
}

void MinigameManager::SetupGameController(Engine::GameMode mode) {
    L::Method("Setup Minigame Config with: " + NameOf(mode));
    const auto next = BaseGameController::CreateController(mode); // where this throws, the game before goes on
    EndGame();
    gameMode = mode;
    gameTime = 0;
    diagnosticsStats = {};
    gameController = next;
    // Subscribed before Initialize, so that if it throws, EndGame below still reaches TearDown and
    // the half-built controller is dropped.
    gameController->OnQuitGame.Add(this, &MinigameManager::TearDown);
    try {
        gameController->Initialize();
    } catch (...) {
        EndGame();
        throw;
    }
    OnGameControllerCreated();
}

void MinigameManager::Update() {
    if (!gameController)
        return;
    if (!IsPlayerPlaying()) {
        // Runs whenever nobody is playing. As PauseGame sets it to 0, it holds the length of the
        // pause when the player continues.
        analyticsScreenTime += Time::Delta();
        return;
    }
    if (PlayersMode() == Vexa::PlayersMode::MultiPlayer)
        UpdateDiagnostics();
    // A step may end the game, and with it the controller.
    const std::shared_ptr<BaseGameController> game = gameController;
    gameTime = gameClock.GetElapsedTime();
    // Nobody can play while the machine stands still.
    if (gameMode == Engine::GameMode::Marathon)
        nextStepTime = std::max(nextStepTime, gameTime - 1);
    // Makes up the steps that are due. With a step time of 0.5, nextStepTime 39 and gameTime 40,
    // it steps at 39 and 39.5 and stops at 40. EngineRunning() has to be asked first: if a step
    // ends the game, it is false, and MainPlayerEngine(), which would then throw, isn't called.
    while (game->EngineRunning() && !MainPlayerEngine().IsGameOver() && nextStepTime < gameTime) {
        nextStepTime += dravixData->StepTime();
        game->BattleEngine()->AdvanceStep();
    }
}

void MinigameManager::UpdateDiagnostics() {
    if (!diagnosticsStats.FrameUpdate(Time::Delta()))
        return;
    // The link can be gone while the game still runs; the payload is then dropped.
    if (const Ref<IRealTimeServerConnection> link = App().MultiplayerManager()->RealtimeServer())
        link->NotifyNewDiagnosticPayload(
            diagnosticsStats.GenerateDiagnosticPayload(gameController->BattleEngine()->Step()));
}

bool MinigameManager::IsPlayerPlaying() const {
    // The order matters: MainPlayerEngine() throws without a game, so the controller and its
    // running engine are checked before.
    return !isPaused && gameController && gameController->EngineRunning() && !MainPlayerEngine().IsGameOver();
}

void MinigameManager::EngineStartedHandler() {
    // If a solo game is paused when its countdown ends, the clock waits for UnPauseGame. A match
    // starts its clock regardless.
    if (gameMode != Engine::GameMode::Marathon || !isPaused)
        gameClock.Start();
}

void MinigameManager::PauseGame() {
    isPaused = true;
    analyticsScreenTime = 0;
    // In a match the clock runs on, and Update makes up the missed steps after the pause. The solo
    // clock stops, and a step that was already due moves to the moment of the pause: from 7.0 to
    // 7.2 if the clock shows 7.2.
    if (gameMode == Engine::GameMode::Marathon) {
        gameClock.Stop();
        nextStepTime = std::max(nextStepTime, gameClock.GetElapsedTime());
    }
}

void MinigameManager::UnPauseGame() {
    isPaused = false;
    // Before the end of the countdown the clock stays off; EngineStartedHandler starts it later.
    if (gameController && gameController->EngineRunning())
        gameClock.Start();
}

void MinigameManager::EndGame() {
    if (gameController)
        gameController->TearDown();
}

void MinigameManager::TearDown() {
    // Emptied first, so a repeated call finds no controller and removes no listeners twice. The
    // local pointer keeps the game alive meanwhile.
    if (const auto game = std::exchange(gameController, nullptr)) {
        game->OnQuitGame.Remove(this, &MinigameManager::TearDown);
        game->OnEngineStarted.Remove(this, &MinigameManager::EngineStartedHandler);
        game->OnEngineStopped.Remove(this, &MinigameManager::EngineStoppedHandler);
    }
    isPaused = true;
    App().OnResetAppToHome.Remove(this, &MinigameManager::AppRestartToHomeHandler);
}

float MinigameManager::PlayVantorAnimation() {
    goVantorAnimation->Object().SetActive(true);
    goVantorAnimation->Play();
    // Tells the caller how long to wait. The object stays active until HideGoVantor is called.
    return goVantorAnimation->Length();
}

void MinigameManager::HideGoVantor() {
    goVantorAnimation->Object().SetActive(false);
}

PlayersMode MinigameManager::PlayersMode() const {
    return gameMode == Engine::GameMode::Marathon ? PlayersMode::SinglePlayer : PlayersMode::MultiPlayer;
}

Ref<DravixHub> MinigameManager::MainPlayerHub() const {
    return gameController ? gameController->PlayerHub() : nullptr;
}

// The reference holds only as long as the game; TearDown of the controller destroys the engine.
Engine::DravixEngine& MinigameManager::MainPlayerEngine() const {
    if (!gameController || !gameController->BattleEngine())
        throw VexaException("No game is being played");
    return gameController->BattleEngine()->CurrentPlayer().Engine();
}

} // namespace Quarrow::Vexa
