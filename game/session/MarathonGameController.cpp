/*
 * Ties the solo game to its screen, its analytics and the backend. Initialize builds everything
 * but leaves the engine standing; the end of the countdown on the screen starts it. Game over
 * sends the result and shows the blockout, yet keeps the engine and the board. They go when the
 * player quits and TearDown runs.
 */
#include "game/session/MarathonGameController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/ServerTimeManager.h"
#include "backend/requests/IServerConnection.h"
#include "game/input/GestureController.h"
#include "game/session/MinigameManager.h"
#include "protocol/profile.h"
#include "runtime/core/Random.h"
#include "ui/playing/UIMarathonGameController.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

std::int32_t MarathonGameController::GetEngineSeed() const {
    return Random::Range(1, 999'999);
}

void MarathonGameController::Initialize() {
    // Has to come first: the subscriptions below need the engine that it creates.
    BaseGameController::Initialize();
    ShowScreen();
    SubscribeToEngine();
    SetupAnalytics();
}

void MarathonGameController::ShowScreen() {
    App().UIManager()->ShowScreen<UIMarathonGameController>(
        ViewModelID::UIGameplayView,
        GameplayActions{.OnClickPauseButton = WhileItLasts(&MarathonGameController::PauseGame),
                        .OnClickResumeButton = WhileItLasts(&MarathonGameController::UnPauseGame),
                        .OnClickQuitButton = WhileItLasts(&MarathonGameController::ClickQuitHandler),
                        .CountDownFinish = WhileItLasts(&MarathonGameController::OnCountdownFinish)});
}

void MarathonGameController::SubscribeToEngine() {
    const Ref<MinigameManager> session = App().MinigameManager();
    Engine::DravixEngineObservables& bus = PlayerEngine().Observables();
    bus.OnGameOver.Add(this, &MarathonGameController::SinglePlayerGameOverHandler);
    bus.OnHold.Add(this, [session](float, Engine::Tetromino& held) { session->SendSoloHoldBlockAnalytics(held); });
    bus.OnClearLines.Add(this, [session](float, Engine::Monominos, std::span<const std::int32_t> lines) {
        // Sends the rows of this one clear, for example 4 when four rows go together, and not a
        // total of the game.
        session->SendSoloRowClear(int(lines.size()));
    });
    bus.OnChangeLevel.Add(this, [session](std::int32_t, std::int32_t) { session->SendSoloLevelUpAnalytics(); });
}

void MarathonGameController::SetupAnalytics() {
    // Taken at set-up, so the countdown lies after it. It is kept until game over, when it goes to
    // the backend with the score.
    startDate = ServerTimeManager::Instance().GetUTC();
    App().Analytics()->SetAnalyticsInfo(ProfileManager::Player()->analyticsInfo);
    App().MinigameManager()->SendSoloCountDownAnalytics();
}

void MarathonGameController::OnCountdownFinish() {
    StartEngine();
    App().MinigameManager()->SendSoloEnterAnalytics();
}

void MarathonGameController::PauseGame() {
    App().MinigameManager()->PauseGame();
    App().GestureController()->SetGestureEnabled(false);
    App().MinigameManager()->SendSoloPauseAnalytics();
}

void MarathonGameController::UnPauseGame() {
    // Leaves the manager's analyticsScreenTime as it is, so the event sent below can still tell
    // how long the pause was.
    App().MinigameManager()->UnPauseGame();
    App().GestureController()->SetGestureEnabled(true);
    App().MinigameManager()->SendSoloContinueAnalytics();
}

void MarathonGameController::SinglePlayerGameOverHandler(Engine::GameOverReason) {
    LogEngineResults();
    App().MinigameManager()->SendSoloBlockOutAnalytics();
    // Read from the engine here, which is possible because game over doesn't tear the game down.
    // The backend and the screen get the same number.
    const std::int32_t score = PlayerEngine().CurrentScore();
    App().ServerConnection()->RequestAddSoloGameResult(App().Analytics()->InstanceId(), score,
                                                       PlayerEngine().CurrentLevel(), startDate);
    App().UIManager()->GetCurrentUIController<UIMarathonGameController>()->ShowMarathonBlockout(score);
}

void MarathonGameController::ClickQuitHandler() {
    // Must precede TearDown: the event reads level, score and board from the engine, and
    // MainPlayerEngine() throws once the game is gone.
    App().MinigameManager()->SendSoloEndAnalytics();
    App().Analytics()->ClearInstanceId();
    ShowHomeScreen();
    TearDown();
}

} // namespace Quarrow::Vexa
