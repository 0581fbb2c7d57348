/*
 * Runs one player's tournament match by joining three sources of events: the game engine, the
 * network session and the screen. Initialize checks the session first, then opens the screen and
 * subscribes to the engine and the session; play begins when the screen reports the end of its
 * countdown. A loss can be noticed by the engine or told by the session, and both lead to
 * ProcessBlockout, which acts on the first call. A win waits for the session's word. The screen's
 * final animations and buttons then lead to the teardown.
 */
#include "tournament/game/ZentideGameController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/device/AnticheatManager.h"
#include "app/location/LocationManager.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "config/VantorSeasons.h"
#include "game/board/DravixHub.h"
#include "game/input/PlayerInputManager.h"
#include "game/session/MinigameManager.h"
#include "realtime/match/MultiplayerManager.h"
#include "tournament/ZentideManager.h"
#include "tournament/game/UIZentideController.h"
#include "tournament/results/UIPrizeDrawsSummaryPopupController.h"
#include "tournament/results/UIWinnersLoadingPopupController.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

// The set-up

void ZentideGameController::Initialize() {
    const MultiplayerManager& matches = *App().MultiplayerManager();
    zentideSession = std::dynamic_pointer_cast<ZentideSession>(matches.MultiplayerSession());
    // The cast gives null for a missing session or one of another kind. This check has to come
    // before the rest, because FollowSession and the handlers use zentideSession without testing
    // it.
    RequireMatch(zentideSession.get());
    prizeDrawBag = App().ZentideManager()->PrizeDrawBag();
    MatchGameController::Initialize();
    // The context opened here is closed in ProcessBlockout, after the last gate or in
    // ClickQuitHandler, whichever way the game ends for the player.
    GameplayGlue::OpenBotContext(AnticheatManager::CONTEXT_ZENTIDE, matches.RealtimeServer()->CleanPlayerSessionId());
    ShowScreen();
    FollowEngine();
    FollowSession();
    CountForAnalytics();
    SetupAnalytics();
    PlayerHub()->SetupZentide();
}

void ZentideGameController::ShowScreen() {
    using Self = ZentideGameController;
    // Clicks and finished animations come back through these callbacks. CountDownFinish is the one
    // that sets the engine going.
    screen = App().UIManager()->ShowScreen<UIZentideController>(
        ViewModelID::UIZentideView,
        GameplayActions{.OnClickPauseButton = WhileItLasts(&Self::PauseGameHandler),
                        .OnClickResumeButton = WhileItLasts(&Self::UnPauseGameHandler),
                        .OnClickQuitButton = WhileItLasts(&Self::ClickQuitHandler),
                        .CountDownFinish = WhileItLasts(&Self::OnCountdownFinishHandler)},
        ZentideActions{.OnWinAnimationFinish = WhileItLasts(&Self::ZentideWinAnimationFinishHandler),
                       .OnBlockoutAnimationFinish = WhileItLasts(&Self::ZentideBlockoutAnimationFinishHandler),
                       .OnBlockoutContinueClicked = WhileItLasts(&Self::ClickBlockOutContinueHandler)});
}

void ZentideGameController::FollowEngine() {
    report.Follow(PlayerEngine());
    Engine::DravixEngineObservables& bus = PlayerEngine().Observables();
    bus.OnGameOver.Add(this, [this](auto) { GameOverHandler(); });
    // The gate's outcome is handled first, and the achievement for the round is triggered after
    // it, even if the gate ends in a blockout. The bag is tested at each event since it may be
    // null from the start and TearDown clears it.
    bus.OnFinishGate.Add(this, [this](int gate, int totalGates, auto, int, bool willBlockOut) {
        FinishGateHandler(gate, totalGates, willBlockOut);
        if (prizeDrawBag)
            prizeDrawBag->TriggerAchievementForFinishRound(gate);
    });
}

void ZentideGameController::FollowSession() {
    zentideSession->OnSessionStatusChanged.Add(this, [this](ZentideStatus) { UpdateSessionStatus(); });
    zentideSession->OnPrizeDrawArchieved.Add(this, [this](const std::string& id) {
        if (prizeDrawBag)
            prizeDrawBag->AchievePrizeDraw(id);
    });
}

// The engine pushes these values as they change, so dynamics holds the latest ones at any moment.
// The counters of moves and rotations are fetched later, in CreateZentideAnalyticsDynamics.
void ZentideGameController::CountForAnalytics() {
    Engine::DravixEngineObservables& bus = PlayerEngine().Observables();
    bus.OnChangeLevel.Add(this, [this](int level, int) { dynamics.level = level; });
    bus.OnStartGate.Add(this, [this](int gateNumber, auto&&...) { dynamics.trial = gateNumber; });
    bus.OnUpdateScore.Add(this, [this](const Engine::ScoreEntry& entry) { dynamics.score = entry.totalScore; });
    bus.OnChangeBoard.Add(this, [this](auto, Engine::Monominos cells) {
        // Counts cells of the board and not whole pieces: a piece with four cells left on the
        // board adds 4 to blocks. The projection reads the letter through the pointer, so no cell
        // in the list may be null.
        const auto count = [&](bool (*isOfKind)(Engine::TetrominoLetter)) {
            return int(std::ranges::count_if(cells, isOfKind, [](const auto* cell) { return cell->Letter(); }));
        };
        dynamics.blocks = count(Engine::IsTetromino);
        dynamics.garbageBlocks = count(Engine::IsGarbage);
    });
}

void ZentideGameController::SetupAnalytics() {
    AnalyticsManager& analytics = *App().Analytics();
    analytics.SetupZentideMinigame({App().ZentideManager()->GlobalInitialPlayers(), MinigameManager::GetGridSize()});
    analytics.SendZentideGameStart(
        VantorSeasonAnalyticsInfo(GetFirstActiveVantorSeason(ConfigManager::Active(), ServerTimeManager::GetUTC())));
    // Comes after the subscriptions, so whatever they have gathered up to here is dropped and the
    // match starts from empty values.
    dynamics = {};
}

ZentideDynamicAnalyticsInfo ZentideGameController::CreateZentideAnalyticsDynamics() {
    // Without a counter these seven fields keep what they held before, while level, trial, score
    // and blocks are still current.
    if (Engine::EventCounter* counter = App().MinigameManager()->EventCounter()) {
        dynamics.frenzyScore = counter->Trials().frenzyScore;
        dynamics.garbageRows = counter->Trials().garbageRowsAddedCount;
        dynamics.hardDropCount = counter->Base().hardDropsCount;
        dynamics.leftMoves = counter->Base().moveTetrominoLeftCount;
        dynamics.rightMoves = counter->Base().moveTetrominoRightCount;
        dynamics.cwRotations = counter->Base().rotateTetrominoClockwiseCount;
        dynamics.ccwRotations = counter->Base().rotateTetrominoCounterClockwiseCount;
    }
    return dynamics;
}

void ZentideGameController::TearDown() {
    // The hub may be gone by now, unlike in Initialize, where SetupZentide is called on it without
    // a test. ResetZentide is the counterpart of that call.
    if (const Ref<DravixHub> hub = PlayerHub())
        hub->ResetZentide();
    prizeDrawBag = nullptr;
    MatchGameController::TearDown();
}

// The game

void ZentideGameController::OnCountdownFinishHandler() {
    // The match may be decided while the countdown still runs, and the engine must not start then.
    // A loss needs no test of its own: UpdateSessionStatus passes it to ProcessBlockout, which
    // sets the flag.
    if (!hasProcessedBlockout && !zentideSession->IsDisconnected()
        && zentideSession->CurrentSessionStatus() != ZentideStatus::ZentideYouWin)
        StartEngine();
}

void ZentideGameController::PauseGameHandler() {
    SetGesturesEnabled(false);
    App().Analytics()->SendZentidePause(App().ZentideManager()->GlobalActivePlayers(),
                                        CreateZentideAnalyticsDynamics());
}

void ZentideGameController::UnPauseGameHandler() {
    SetGesturesEnabled(true);
}

// The engine has ended the game by itself, so there is no StopEngine here, and the blockout is
// shown as one without garbage.
void ZentideGameController::GameOverHandler() {
    report.GameOver(PlayerEngine().Step(), false);
    ProcessBlockout(false);
}

// A blockout is tested before the gate count, so a player who is blocked out at the last gate has
// lost. With 10 gates, gate 9 falls through both branches and the game goes on, while gate 10
// without a blockout finishes it.
void ZentideGameController::FinishGateHandler(int gateNumber, int totalGates, bool willBlockOut) {
    L::ClassFormat("Gate Finish. Gate Number: {0} TotalGates: {1}", gateNumber, totalGates);
    if (willBlockOut) {
        StopEngine();
        report.GameOver(PlayerEngine().Step(), false);
        ProcessBlockout(true);
    } else if (gateNumber >= totalGates) {
        L::Class("Game Finished");
        App().AnticheatManager()->EndContext();
        // Only the engine stops here. The win itself is handled in UpdateSessionStatus, once the
        // session reports ZentideYouWin.
        StopEngine();
        report.GameOver(PlayerEngine().Step(), true);
    }
}

void ZentideGameController::ProcessBlockout(bool isBlockoutWithGarbage) {
    // The flag is set and its old value tested in one step. If a gate ends with a garbage blockout
    // and the session reports the loss later, the second call returns here, and the screen keeps
    // the garbage variant.
    if (std::exchange(hasProcessedBlockout, true))
        return;
    App().AnticheatManager()->EndContext();
    // Tested after the flag and the context are dealt with, so a loss counts even when there is no
    // screen to show it.
    if (!screen)
        return;
    const ZentideManager& tournament = *App().ZentideManager();
    screen->ShowBlockOut(*ProfileManager::Player(), LocationManager::PlayersCity(), tournament.BeatenPlayers(),
                         tournament.InitialPlayersInLocation(), isBlockoutWithGarbage);
}

void ZentideGameController::UpdateSessionStatus() {
    // A lost connection takes away the input but doesn't end the match here; the status is still
    // examined below.
    if (zentideSession->IsDisconnected())
        App().PlayerInputManager()->TearDown();
    if (zentideSession->CurrentSessionStatus() == ZentideStatus::ZentideYouLose) {
        Finish();
        // Has to be asked before the call, which sets the flag. It is false here when the session
        // knows of the loss before the engine has reported one.
        if (!hasProcessedBlockout)
            L::Class("EventType YouLost will force call ProcessBlockOut");
        ProcessBlockout(false);
    } else if (zentideSession->CurrentSessionStatus() == ZentideStatus::ZentideYouWin) {
        Finish();
        App().Analytics()->SendZentideWin();
    }
}

// The ways out

void ZentideGameController::ZentideBlockoutAnimationFinishHandler() {
    App().PlayerInputManager()->TearDown();
    App().ZentideManager()->ForgetMatch();
}

void ZentideGameController::ClickBlockOutContinueHandler() {
    // Must precede TearDown, which sets prizeDrawBag to null.
    ShowPrizesAndEndVideo(prizeDrawBag, /*isWin*/ false);
    TearDown();
}

void ZentideGameController::ZentideWinAnimationFinishHandler() {
    App().ZentideManager()->StopStats();
    App().PlayerInputManager()->TearDown();
    const auto popup =
        App().UIManager()->ShowPopup<UIWinnersLoadingPopupController>(ViewModelID::UIWinnersLoadingPopupView);
    // The teardown waits until the popup has come in, so the game stays in place behind it during
    // the transition.
    popup->OnTransitionInFinished.Add(this, &ZentideGameController::TearDown);
}

void ZentideGameController::ClickQuitHandler() {
    App().AnticheatManager()->EndContext();
    // Quitting is reported as an exit and doesn't pass through ProcessBlockout, so no blockout is
    // shown. The match is forgotten before the home screen appears, and the teardown comes last.
    report.Exit();
    Finish();
    App().ZentideManager()->ForgetMatch();
    ShowHomeScreen();
    TearDown();
}

} // namespace Quarrow::Vexa
