/*
 * Carries events of the local player's engine to the view, and the player's choices back to the
 * model's actions. BeginShow comes first: it prepares the view, connects the timers and starts the
 * countdown. SubscribeToView then links score, level and spins to the view, whose own events in
 * turn drive the visual effects. BeginHide undoes only that last link and dismisses the popup,
 * while the handlers on the engine stay with the controller as their owner.
 */
#include "ui/playing/GameplayGlue.h"

#include "app/core/AppManager.h"
#include "app/device/AnticheatManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/requests/NetworkStatusManager.h"
#include "engine/DravixEngine.h"
#include "game/board/DravixHub.h"
#include "game/session/MinigameManager.h"
#include "protocol/profile.h"
#include "themes/framework/DravixThemeData.h"
#include "ui/playing/GameTimersWidget.h"
#include "ui/playing/GameplayUIEffects.h"
#include "ui/screens/solo/UIQuitGamePopupController.h"

namespace Quarrow::Vexa {

namespace {
Engine::DravixEngineObservables& LocalBus() {
    return App().MinigameManager()->MainPlayerEngine().Observables();
}

/// The server counts the games of which it has a result.
bool HasFinishedAGame() {
    // A profile without analytics counts as a player who has finished no game, so the controls are
    // shown.
    const std::optional<Profile::AnalyticsInfo>& past = ProfileManager::Player()->analyticsInfo;
    return past && (past->soloGameCount > 0 || past->vantorGameCount > 0 || past->zentideGameCount > 0);
}
} // namespace

bool GameplayGlue::IsUIEnabled() const {
    const Ref<UIGameplayView> view = GameplayView();
    return view && view->UIEnabled();
}

bool GameplayGlue::HasGame() {
    return bool(App().MinigameManager()->MainPlayerHub());
}

// The showing

void GameplayGlue::BeginShow() {
    GameplayView()->Setup();
    // The view is prepared even without a game, but everything below needs the main player's hub
    // or engine.
    if (!HasGame())
        return;
    NetworkStatusManager::Instance().BeginGame(GameplayView()->Object());
    const Ref<DravixHub> hub = App().MinigameManager()->MainPlayerHub();
    Theme::ThemedPart::Dress(GameplayView()->Object(), hub->ThemeData()->Look());
    SetupGameTimers(LocalBus());
    StartCountDown();
}

void GameplayGlue::BeginHide() {
    UnSubscribeToView();
    ClosePopup(); // a reset of the application leaves it open, with buttons that lead nowhere
}

void GameplayGlue::ClosePopup() {
    if (popup)
        App().UIManager()->Dismiss(popup);
}

void GameplayGlue::OpenBotContext(std::string_view name, std::string_view correlationId) {
    AnticheatManager& anticheat = *App().AnticheatManager();
    anticheat.NewCircularContext(name, correlationId);
    anticheat.SetUnbotifyParameter(AnticheatManager::UNBOTIFY_PARAMETER_VIBRATION_ENABLED, App().VibrationEnabled());
    anticheat.SetUnbotifyParameter(AnticheatManager::UNBOTIFY_PARAMETER_DRAVIX_DATA_ID,
                                   App().MinigameManager()->DravixDataId());
}

void GameplayGlue::SubscribeToView() {
    UIGameplayView& view = *GameplayView();
    // The effects listen to the view rather than to the engine, so an alert appears only when the
    // view raises its event.
    view.VisualEffects()->SubscribeEvents(view);
    FollowScoring(LocalBus());
}

void GameplayGlue::UnSubscribeToView() {
    UIGameplayView& view = *GameplayView();
    view.VisualEffects()->UnsubscribeEvents(view);
}

void GameplayGlue::StartCountDown() {
    GameplayView()->ShowCountDown(GameplayModel().CountDownFinish);
    // The controls are help for newcomers: one finished game of any of the three kinds is enough
    // to leave them out.
    if (!HasFinishedAGame())
        GameplayView()->ShowControls();
}

// From the player to the game

void GameplayGlue::FocusHandler(bool focused) {
    // Outside of play this does nothing. A countdown is held by the view itself when the focus is
    // lost, if its waitsForFocus is set.
    if (!focused && App().MinigameManager()->IsPlayerPlaying())
        ClickPauseHandler();
}

void GameplayGlue::ClickResumeHandler() {
    if (const Action& resume = GameplayModel().OnClickResumeButton)
        resume();
}

void GameplayGlue::ClickQuitHandler() {
    if (const Action& quit = GameplayModel().OnClickQuitButton)
        quit();
}

void GameplayGlue::AskToLeave(const std::string& popupId) {
    // While popup is set, another call neither runs the pause action again nor opens a second
    // question.
    if (!HasGame() || popup)
        return;
    if (const Action& pause = GameplayModel().OnClickPauseButton)
        pause();
    // The buttons call back after this function has returned, so they capture a Ref and not a bare
    // pointer. GameplayGlue isn't a Trackable itself, which is why the controller is passed along.
    const Ref self(this, *Controller());
    popup = App().UIManager()->ShowPopup<UIQuitGamePopupController>(std::make_shared<UIQuitGameModel>(
        popupId, [self] { self->ClickResumeHandler(); }, [self] { self->ClickQuitHandler(); }));
}

// From the engine to the view

void GameplayGlue::SetupGameTimers(Engine::DravixEngineObservables& bus) {
    const Trackable* owner = Controller();
    const Ref<GameTimersWidget> timers = GameplayView()->GameTimers();
    bus.OnStartLockPhase.Add(owner, [timers] { timers->StartLockdown(); });
    bus.OnEndLockPhase.Add(owner, [timers] { timers->StopLockdown(); });
    // A new piece drops the times of the last one and opens its first entry. After two fall steps
    // there are three entries, one for each row it has been in.
    bus.OnSpawnTetromino.Add(owner, [timers](Engine::Tetromino&) {
        timers->ResetFallspeed();
        timers->StartFallspeed();
    });
    bus.OnFallStep.Add(owner, [timers](Engine::Tetromino&) {
        timers->StopFallspeed();
        timers->StartFallspeed();
    });
    bus.OnLockTetromino.Add(owner, [timers](auto&&...) { timers->StopFallspeed(); });
}

void GameplayGlue::FollowScoring(Engine::DravixEngineObservables& bus) {
    using namespace Engine;
    const Trackable* owner = Controller();
    // Score and level go through virtual functions, so a derived controller can handle them in its
    // own way.
    bus.OnUpdateScore.Add(owner, [this](const ScoreEntry& entry) { UpdatePlayerScore(entry); });
    bus.OnChangeLevel.Add(owner, [this](int level, int fallSpeed) { ChangeLevelHandler(level, fallSpeed); });
    // The spin is only noted here, since the number of cleared rows isn't known yet. It must be
    // noted before the lock or the clear that reports it: a lock without full rows shows it with
    // 0, and a clear shows it with its count of rows.
    bus.OnAchieveTSpin.Add(owner, [this](TSpinType type, int) { latestTSpin = type; });
    bus.OnCalculateBackToBackBonus.Add(owner, [this](int bonus) { GameplayView()->ShowBackToBack(bonus); });
    bus.OnLockTetromino.Add(owner, [this](float, Tetromino&, Monominos, bool completesRows) {
        GameplayView()->HideControls(); // what the player has built needs their place
        if (!completesRows)
            ShowLatestTSpin(0);
    });
    bus.OnClearLines.Add(owner, [this](float, Monominos, std::span<const std::int32_t> rows) {
        // Unlike the lock above, a clear without a spin raises nothing.
        if (latestTSpin != TSpinType::NoTSpin)
            ShowLatestTSpin(int(rows.size()));
    });
    bus.OnChangeBoard.Add(owner, [this](ChangeBoardReason reason, Monominos cells) {
        // An empty board is an all clear only if cleared lines have emptied it; other reasons for
        // a change don't count.
        if (reason == ChangeBoardReason::ClearLines && cells.empty())
            GameplayView()->ShowAllClear();
    });
}

void GameplayGlue::ShowLatestTSpin(int clearedLines) {
    // Reading and resetting in one step keeps the spin from being shown again for the next piece.
    GameplayView()->ShowTSpin(std::exchange(latestTSpin, Engine::TSpinType::NoTSpin), clearedLines);
}

void GameplayGlue::UpdatePlayerScore(const Engine::ScoreEntry& entry) {
    GameplayView()->SetScore(entry.totalScore);
}

void GameplayGlue::ChangeLevelHandler(int level, int fallSpeed) {
    GameplayView()->SetLevel(level, float(fallSpeed));
    // The time of the level that ends becomes the previous one, and the current one starts again
    // at 0.
    GameplayView()->GameTimers()->StartLevelUp();
}

} // namespace Quarrow::Vexa
