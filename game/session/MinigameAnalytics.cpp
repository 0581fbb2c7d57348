// What MinigameManager reports of a game.
#include "analytics/AnalyticsManager.h"
#include "analytics/AnalyticsUtils.h"
#include "app/core/AppManager.h"
#include "engine/DravixEngine.h"
#include "game/session/MinigameManager.h"
#include "protocol/analytics_events.h"
#include "runtime/format/Format.h"

namespace Quarrow::Vexa {
namespace {

namespace Events = VEXA::Analytics::Events;

// Called after the closing event of a game has been logged, so that this event still goes out
// while the id and the info are set.
void ForgetGame() {
    App().Analytics()->ClearInstanceId();
    App().Analytics()->ClearAnalyticsInfo();
}

} // namespace

// A width of 10, a height of 20 and a buffer of 4 would give "10x20-4".
std::string MinigameManager::GetGridSize() {
    return Format("{0}x{1}-{2}", Engine::GridWidth, Engine::GridHeight, Engine::BufferHeight);
}

/// The records tell the same of a game, but those of its end call the time and the hard drops final.
template <class Record>
Record MinigameManager::Report() const {
    // Covers the present game only, as Start makes a new counter for each. Without a game,
    // MainPlayerEngine() below throws.
    const Engine::EventCounter::BaseEventCounter& counts = eventCounter->Base();
    Record record;
    record.lvl = MainPlayerEngine().CurrentLevel();
    record.score = MainPlayerEngine().CurrentScore();
    record.gridsize = GetGridSize();
    // Counts single monominos on the board, not whole tetrominoes.
    record.blocks = std::int64_t(MainPlayerEngine().GetBoardMonominos().size());
    record.moveleft = counts.moveTetrominoLeftCount;
    record.moveright = counts.moveTetrominoRightCount;
    // Summed from the fields just filled: 3 moves left and 5 right give 8.
    record.blockmoves = *record.moveleft + *record.moveright;
    record.clockwise = counts.rotateTetrominoClockwiseCount;
    record.counterclockwise = counts.rotateTetrominoCounterClockwiseCount;
    record.blockrotates = *record.clockwise + *record.counterclockwise;
    // Tested at compile time for each record type, so records without this field can use the
    // template too.
    if constexpr (requires { record.solo_rows; })
        record.solo_rows = counts.lineClearsCount;
    // The presence of finalhdc alone decides. A record without it must have screentime_c and hdc,
    // or the template doesn't compile for it.
    if constexpr (requires { record.finalhdc; }) {
        record.finalscreentime = AnalyticsUtils::ToHundredths(gameTime);
        record.finalhdc = counts.hardDropsCount;
    } else {
        record.screentime_c = AnalyticsUtils::ToHundredths(gameTime);
        record.hdc = counts.hardDropsCount;
    }
    return record;
}

void MinigameManager::SendSoloCountDownAnalytics() const {
    App().Analytics()->LogEvent(Events::GAMESoloCountDown());
}

// Filled by hand with the board and the level, and without the counts of moves, turns and drops
// that Report would add.
void MinigameManager::SendSoloEnterAnalytics() const {
    Events::GAMESoloEnter record;
    record.gridsize = GetGridSize();
    record.blocks = std::int64_t(MainPlayerEngine().GetBoardMonominos().size());
    record.lvl = MainPlayerEngine().CurrentLevel();
    record.score = 0;
    App().Analytics()->LogEvent(record);
}

void MinigameManager::SendSoloPauseAnalytics() const {
    App().Analytics()->LogEvent(Report<Events::GAMESoloPause>());
}

void MinigameManager::SendSoloContinueAnalytics() const {
    auto record = Report<Events::GAMESoloContinue>();
    // Replaces the game time that Report has put here by the length of the pause: PauseGame sets
    // analyticsScreenTime to 0, and Update adds to it until play goes on.
    record.screentime_c = AnalyticsUtils::ToHundredths(analyticsScreenTime);
    App().Analytics()->LogEvent(record);
}

void MinigameManager::SendSoloLevelUpAnalytics() const {
    App().Analytics()->LogEvent(Report<Events::GAMESoloLevelUp>());
}

void MinigameManager::SendSoloRowClear(int numLines) const {
    auto record = Report<Events::GAMESoloRowClear>();
    // Replaces the count for the whole game by the rows of this clear, so a double sends 2 however
    // many came before.
    record.solo_rows = numLines;
    App().Analytics()->LogEvent(record);
}

void MinigameManager::SendSoloHoldBlockAnalytics(const Engine::Tetromino& tetromino) const {
    auto record = Report<Events::GAMESoloHoldBlock>();
    record.name = NameOf(tetromino.Letter());
    App().Analytics()->LogEvent(record);
}

void MinigameManager::SendSoloBlockOutAnalytics() const {
    App().Analytics()->LogEvent(Report<Events::GAMESoloBlockout>());
}

void MinigameManager::SendSoloPlayAgainAnalytics() const {
    App().Analytics()->LogEvent(Report<Events::GAMESoloPlayAgain>());
}

void MinigameManager::SendVantorPlayAgainAnalytics() const {
    App().Analytics()->LogEvent(Report<Events::GAMEVantorPlayAgain>());
    App().SetIsPlayAgain(true);
}

void MinigameManager::SendSoloEndAnalytics() const {
    // Logged before ForgetGame, which clears the instance id and the analytics info.
    App().Analytics()->LogEvent(Report<Events::GAMESoloEnd>());
    ForgetGame();
}

void MinigameManager::SendSoloQuitAnalytics() const {
    App().Analytics()->LogEvent(Report<Events::GAMESoloQuit>());
    ForgetGame();
}

} // namespace Quarrow::Vexa
