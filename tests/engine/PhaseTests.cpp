#include "tests/engine/Game.h"

#include <gtest/gtest.h>

namespace Quarrow::Vexa::Engine {
namespace {

/// One row a step: the first piece rests from step 18 on.
const std::string fastRules = "seed 42\nset fallSpeedPerLevel 1\nsteps 200\n";

std::int32_t StepOf(const std::string& line) {
    return std::stoi(line);
}

/// The step in which each piece locked.
std::vector<std::int32_t> LockSteps(const std::string& script) {
    std::vector<std::int32_t> steps;
    for (const std::string& line : Play(script, {"OnLockTetromino"}))
        steps.push_back(StepOf(line));
    return steps;
}

/// Moves the falling piece to and fro, a number of times between any two steps, until it locks.
std::string MoveFromStep(std::int32_t first, int movesAStep) {
    std::string inputs;
    for (std::int32_t step = first; step < first + 40; ++step)
        for (int i = 0; i < movesAStep; ++i)
            inputs += std::to_string(step) + (step % 2 == 0 ? " MoveRight\n" : " MoveLeft\n");
    return inputs;
}

TEST(Gravity, TakesAPieceToTheFloorWhereItLocks) {
    const Lines rows = Play("seed 42\nsteps 1125", {"OnFallStep"});
    ASSERT_EQ(rows.size(), 18u);
    for (std::size_t i = 0; i < rows.size(); ++i)
        EXPECT_EQ(StepOf(rows[i]), 60 * (static_cast<int>(i) + 1));

    EXPECT_EQ(Play("seed 42\nsteps 1125", {"OnSpawnTetromino", "OnStartLockPhase", "OnLockTetromino"}),
              (Lines{"1 OnSpawnTetromino S(4,18)North", "1080 OnStartLockPhase",
                     "1110 OnLockTetromino 0.25 S(4,0)North 4,0:S;3,0:S;4,1:S;5,1:S false",
                     "1125 OnSpawnTetromino J(4,18)North"}));
}

TEST(Gravity, IsFasterWhileSoftDropIsHeld) {
    // Twenty sub-steps a step: the count for the next row goes on when soft drop starts, and starts anew when it ends.
    EXPECT_EQ(Play("seed 42\nsteps 130\n50 SoftDropStart\n58 SoftDropEnd", {"OnFallStep", "OnMoveDownTetromino"}),
              (Lines{"51 OnMoveDownTetromino S(4,17)North", "54 OnMoveDownTetromino S(4,16)North",
                     "57 OnMoveDownTetromino S(4,15)North", "118 OnFallStep S(4,14)North"}));
}

TEST(Gravity, TellsOfEveryRow) {
    Game game;
    game.Advance(59);
    game.TakeEvents();
    game.Advance(1);
    EXPECT_EQ(game.TakeEvents(), (Lines{"60 OnFallStep S(4,17)North", "60 OnUpdateTetromino S(4,17)North",
                                        "60 OnAdvanceStep 60", "60 OnEndProcessing"}));
    game.Apply({DravixEventType::SoftDropStart});
    game.Advance(2);
    game.TakeEvents();
    game.Advance(1);
    EXPECT_EQ(game.TakeEvents(),
              (Lines{"63 OnMoveDownTetromino S(4,16)North", "63 OnCalculateBaseScore 1",
                     "63 OnUpdateScore SoftDrop,1,0,0,0,0,0,1,1", "63 OnUpdateTetromino S(4,16)North",
                     "63 OnAdvanceStep 63", "63 OnEndProcessing"}));
}

TEST(Gravity, StopsOnTheFloorInTheMiddleOfAStep) {
    const std::string script = fastRules + "steps 36\n5 SoftDropStart";
    const Lines rows = Play(script, {"OnMoveDownTetromino"});
    ASSERT_EQ(rows.size(), 13u) << "twenty rows were due";
    EXPECT_EQ(rows.front(), "6 OnMoveDownTetromino S(4,12)North");
    EXPECT_EQ(rows.back(), "6 OnMoveDownTetromino S(4,0)North");
    EXPECT_EQ(LockSteps(script), (std::vector{36}));
}

TEST(Gravity, SwitchesOffTogetherWithTheLockDelay) {
    struct Case {
        std::string inputs;
        std::int32_t lockStep;
    };
    for (const Case& pause : std::vector<Case>{
             {"5 GravityOff\n105 GravityOn", 48 + 100},                        // while the piece falls
             {"20 GravityOff\n120 GravityOn", 48 + 100},                       // while it rests
             {"18 GravityOff\n" + MoveFromStep(18, 1) + "100 GravityOn", 130}, // no move is counted
             {"5 GravityOff\n10 HardDrop", 10},
         })
        EXPECT_EQ(LockSteps(fastRules + pause.inputs).front(), pause.lockStep) << pause.inputs;
}

TEST(LockDelay, StartsAgainWithEveryMoveThatAStepNotices) {
    struct Case {
        std::string inputs;
        std::int32_t lockStep;
    };
    for (const Case& moves : std::vector<Case>{
             {"", 48},
             {"46 MoveLeft", 77},
             {"47 MoveLeft", 48}, // the delay ends before the move is noticed
             {"30 MoveLeft\n30 MoveRight", 48},
             {"30 MoveLeft\n40 MoveRight", 71},
             {"30 RotateClockwise\n40 RotateClockwise", 71},        // the second turn leaves the pivot where it is
             {"30 RotateClockwise\n30 RotateCounterClockwise", 61}, // lifted by a row, the piece lands again
         })
        EXPECT_EQ(LockSteps(fastRules + moves.inputs).front(), moves.lockStep) << moves.inputs;
}

TEST(LockDelay, EndsWithTheFifteenthMove) {
    for (const int movesAStep : {1, 2})
        EXPECT_EQ(LockSteps(fastRules + MoveFromStep(18, movesAStep)).front(), 18 + 15) << movesAStep;

    // The second piece rests from step 34 on. It has one move more when the first one's pivot lay higher.
    const std::string flat = "1 MoveLeft\n1 MoveLeft\n1 MoveLeft\n1 HardDrop\n";
    EXPECT_EQ(LockSteps(fastRules + flat + MoveFromStep(34, 1)).at(1), 34 + 15);
    EXPECT_EQ(LockSteps(fastRules + "1 RotateClockwise\n" + flat + MoveFromStep(34, 1)).at(1), 34 + 16);
}

TEST(LockDelay, CountsEveryTimeThePieceLeavesTheFloor) {
    Game game(ReadScript(fastRules).rules, 42, DravixEngineOptions::SafeMode, {.brief = true});
    game.Advance(18);
    // One turn lifts the piece by a row without taking it off the floor, the turn back does.
    for (int i = 0; i < 15; ++i)
        game.Apply({DravixEventType::RotateClockwise, DravixEventType::RotateCounterClockwise});
    EXPECT_EQ(game.engine.CurrentPhase(), DravixPhaseLabel::Falling);
    game.TakeEvents();

    // Its moves are used up: it locks as soon as it lands, and the drop has nothing left to lock.
    game.Apply({DravixEventType::HardDrop});
    EXPECT_EQ(game.TakeEvents(),
              (Lines{"18 OnCalculateBaseScore 2", "18 OnUpdateScore HardDrop,2,0,0,0,0,0,2,2",
                     "18 OnUpdateTetromino S(3,0)North", "18 OnHardDropTetromino 0.25 S(3,0)North 3,1 3,0 false",
                     "18 OnStartLockPhase", "18 OnLockTetromino 0.25 S(3,0)North 3,0:S;2,0:S;3,1:S;4,1:S false",
                     "18 OnEndLockPhase", "18 OnChangeBoard LockTetromino 4", "18 OnApplyDravixEvent HardDrop,18"}));
    game.Advance(15);
    EXPECT_EQ(game.TakeEvents({"OnSpawnTetromino"}), (Lines{"33 OnSpawnTetromino J(4,18)North"}));
}

TEST(EntryDelay, PassesBetweenALockAndTheNextPiece) {
    for (const std::int32_t delay : {1, 15, 40}) {
        const std::string script =
            "seed 42\nsteps 60\n10 HardDrop\nset nextTetrominoSteps " + std::to_string(delay) + "\n";
        EXPECT_EQ(StepOf(Play(script, {"OnSpawnTetromino"}).at(1)), 10 + delay);
    }
}

TEST(Spawn, MayRestAtOnceAndReachTheHiddenRows) {
    // Eighteen rows come in from below in step 1. The next piece appears at the beginning of step 2, which counts for
    // its lock delay. The one after it lies in the hidden rows, and the last one finds no place.
    EXPECT_EQ(
        Play("seed 42\nsteps 200\ngate 1 1 1000 1 GarbageUnremovable 18",
             {"OnSpawnTetromino", "OnStartLockPhase", "OnLockTetromino", "OnGameOver"}),
        (Lines{"1 OnSpawnTetromino S(4,18)North", "2 OnSpawnTetromino J(4,18)North", "2 OnStartLockPhase",
               "31 OnLockTetromino 0.25 J(4,18)North 4,18:J;3,18:J;3,19:J;5,18:J false",
               "46 OnSpawnTetromino T(4,20)North", "46 OnStartLockPhase",
               "76 OnLockTetromino 0.25 T(4,20)North 4,20:T;3,20:T;5,20:T;4,21:T false", "91 OnGameOver BlockOut"}));
}

TEST(Hold, SwapsOncePerLock) {
    const std::initializer_list<std::string_view> events{"OnHold",           "OnReturnHeld",   "OnDequeue",
                                                         "OnSpawnTetromino", "OnEndLockPhase", "OnApplyDravixEvent"};
    EXPECT_EQ(
        Play(fastRules + "steps 50\n20 RotateClockwise\n20 Hold\n21 Hold\n22 HardDrop\n40 Hold", events),
        (Lines{"1 OnDequeue S(0,0)North", "1 OnSpawnTetromino S(4,18)North", "20 OnApplyDravixEvent RotateClockwise,20",
               // out of the lock phase; the box was empty
               "20 OnEndLockPhase", "20 OnHold 0.200000003 S(3,1)East", "20 OnDequeue J(0,0)North",
               "20 OnSpawnTetromino J(4,18)North", "20 OnApplyDravixEvent Hold,20",
               // not again before a lock
               "21 OnApplyDravixEvent Hold,21", "22 OnEndLockPhase", "22 OnEndLockPhase",
               "22 OnApplyDravixEvent HardDrop,22", "37 OnDequeue T(0,0)North", "37 OnSpawnTetromino T(4,18)North",
               // the held piece comes back upright
               "40 OnHold 0.200000003 T(4,15)North", "40 OnReturnHeld 0.200000003 S(3,1)East",
               "40 OnSpawnTetromino S(4,18)North", "40 OnApplyDravixEvent Hold,40"}));
}

} // namespace
} // namespace Quarrow::Vexa::Engine
