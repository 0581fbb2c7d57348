/*
 * Plays short scripted games and compares the events they report with the expected lines, for
 * trial gates and for GoVantor. A script line "gate 100 2 1000 1 GarbageWell 3" means 100 steps at
 * level 2, a goal of 1000 points, a frenzy factor of 1 and up to 3 penalty rows; 60 steps make a
 * second. Play runs a whole script, while Game advances by hand and TakeEvents hands over what has
 * gathered since its last call.
 */
#include "tests/engine/Game.h"

#include <gtest/gtest.h>

namespace Quarrow::Vexa::Engine {
namespace {

// The first gate ends at step 100 and its break at 130, where the second gate starts in the same
// step and ends at 180. Its goal of 0 leaves no points missing, so it announces 0 rows although
// the script allows 5.
TEST(Trials, RunTheirGatesWithBreaksInBetween) {
    EXPECT_EQ(Play("seed 42\nsteps 250\nset transitionDuration 30\n"
                   "gate 100 2 1000 1 GarbageWell 3\ngate 50 20 0 1 GarbageRandom 5",
                   {"OnChangeLevel", "OnStartGate", "OnUpdateGatePenaltyMilestone", "OnFinishGate",
                    "OnStartGateTransition", "OnEndGateTransition", "OnSpawnTetromino"}),
              (Lines{"0 OnChangeLevel 1 60", "1 OnChangeLevel 2 47", "1 OnStartGate 1 2 2 1000 1.66666663",
                     "1 OnUpdateGatePenaltyMilestone GarbageWell 3", "1 OnSpawnTetromino S(4,18)North",
                     "100 OnFinishGate 1 2 GarbageWell 3 false", "100 OnStartGateTransition 0.5",
                     // the next piece waits for the step after the break
                     "130 OnEndGateTransition", "130 OnChangeLevel 20 1", "130 OnStartGate 2 2 20 0 0.833333313",
                     "130 OnUpdateGatePenaltyMilestone GarbageRandom 0", "131 OnSpawnTetromino J(4,18)North",
                     "180 OnFinishGate 2 2 GarbageRandom 0 false", "180 OnStartGateTransition 0.5",
                     "210 OnEndGateTransition", "211 OnSpawnTetromino T(4,18)North"}));
}

TEST(Trials, TellTheProgressOfEveryStep) {
    const Lines progress =
        Play("steps 300\nset transitionDuration 30\ngate 60 1 1000 1 NoPenalty 0\ngate 90 1 1000 1 NoPenalty 0",
             {"OnUpdateGateProgress"});
    ASSERT_EQ(progress.size(), 60u + 90u);
    EXPECT_EQ(progress[0], "1 OnUpdateGateProgress 0.0166666675 1");
    EXPECT_EQ(progress[59], "60 OnUpdateGateProgress 1 1");
    EXPECT_EQ(progress[60], "91 OnUpdateGateProgress 0.0166666675 1.5");
    EXPECT_EQ(progress[149], "180 OnUpdateGateProgress 1.5 1.5");
}

TEST(Trials, LetNothingHappenDuringABreak) {
    Game game(ReadScript("set transitionDuration 30\ngate 10 1 1000 1 NoPenalty 0").rules);
    game.Advance(20);
    game.TakeEvents();
    game.Apply({DravixEventType::HardDrop, DravixEventType::SoftDropStart});
    EXPECT_EQ(game.TakeEvents(), Lines());
    game.Advance(1);
    EXPECT_EQ(game.TakeEvents(), (Lines{"21 OnAdvanceStep 21", "21 OnEndProcessing"}));
    // Reaches step 100. The piece enters at 41 and falls its first row after 60 steps at level 1,
    // so a soft drop kept from the break would show as further rows.
    game.Advance(79);
    EXPECT_EQ(game.TakeEvents({"OnFallStep", "OnMoveDownTetromino"}).size(), 1u) << "no input was kept";
}

// Without a transitionDuration the break starts and ends in step 10, before the second gate starts
// there too. The next piece still waits for step 11.
TEST(Trials, MayHaveNoBreak) {
    EXPECT_EQ(
        Play("seed 42\nsteps 12\ngate 10 1 1000 1 NoPenalty 0\ngate 10 1 500 1 NoPenalty 0",
             {"OnStartGate", "OnStartGateTransition", "OnEndGateTransition", "OnSpawnTetromino"}),
        (Lines{"1 OnStartGate 1 2 1 1000 0.166666672", "1 OnSpawnTetromino S(4,18)North", "10 OnStartGateTransition 0",
               "10 OnEndGateTransition", "10 OnStartGate 2 2 1 500 0.166666672", "11 OnSpawnTetromino J(4,18)North"}));
}

/// The controller in its first gate.
class Gate {
    // Stands before the controller, which is built from it: members are initialised in the order
    // of their declaration.
    const DravixData rules;

public:
    TrialsController controller{rules};
    // The last report as "normal+frenzy=score": the first two are of the latest entry alone, the
    // score is of the whole gate.
    std::string heard;

    // Subscribes before CheckFirstGate, so that what the first gate announces at its start is
    // heard too. The handlers hold `this`, so a Gate must stay where it was built.
    explicit Gate(const TrialGateData& gate) : rules(DravixData::CreateDravixData({}, {}, TrialsData{1, {}, {gate}})) {
        controller.OnUpdateScore.Add(
            [this](std::int32_t normal, std::int32_t frenzy, std::int32_t score, std::int32_t) {
                heard = std::to_string(normal) + "+" + std::to_string(frenzy) + "=" + std::to_string(score);
            });
        controller.OnUpdatePenaltyMilestone.Add(
            [this](GatePenaltyType, std::int32_t rows) { penalties += std::to_string(rows); });
        controller.OnFinishGate.Add([this](std::int32_t, std::int32_t, GatePenaltyType, std::int32_t rows,
                                           FallingTetrominoAction) { penalties += "!" + std::to_string(rows); });
        controller.CheckFirstGate();
    }

    /// Gives what the entry gains.
    std::int32_t AddScore(std::int32_t points) {
        ScoreCalculation calculation{.current = 0, .amount = points};
        controller.AddScore(calculation);
        return calculation.CalculateModScoreAmount();
    }

    // The announced rows in turn, then "!" and the rows given: "321!1" means 3, 2 and 1 announced,
    // and 1 given.
    std::string penalties;
};

// Only the part beyond the goal is multiplied. From 900 with a goal of 1000, 300 points at factor
// 2 split into 100 and 200 * 2 = 400, which makes 1400 and a gain of 500 - 300 = 200. At factor
// 1.5, 7 points give 10.5, of which 10 count.
TEST(Trials, MultiplyPointsBeyondTheGoal) {
    struct Case {
        std::int32_t before;
        std::int32_t points;
        float factor;
        std::string gateScore;
        std::int32_t gain;
    };
    for (const Case& entry : std::vector<Case>{
             {0, 900, 2, "900+0=900", 0},
             {900, 100, 2, "100+0=1000", 0}, // the goal itself is no frenzy
             {900, 300, 2, "100+400=1400", 200},
             {1000, 1, 2, "0+2=1002", 1},
             {1000, 7, 1.5f, "0+10=1010", 3},
             {1000, 100, 0.5f, "0+50=1050", -50},
             {900, 300, 1, "100+200=1200", 0},
         }) {
        Gate gate({.duration = 100, .scoreGoal = 1000, .frenzyFactor = entry.factor});
        gate.AddScore(entry.before);
        EXPECT_EQ(gate.AddScore(entry.points), entry.gain);
        EXPECT_EQ(gate.heard, entry.gateScore);
    }
}

// The rows follow the share of the goal that is missing, rounded up. With a goal of 1000 and 3
// rows, 400 points leave 3 * 0.6 = 1.8, so 2 rows; 999 points still leave 1, and only the full
// goal brings 0.
TEST(Trials, GiveAPenaltyForWhatIsMissing) {
    struct Case {
        std::int32_t goal;
        std::int32_t rows;
        std::vector<std::int32_t> entries;
        std::string penalties; // announced, then given
    };
    for (const Case& gate : std::vector<Case>{
             {1000, 3, {}, "3!3"},
             {1000, 3, {100, 200}, "3!3"}, // announced again only when it changes
             {1000, 3, {400, 300, 299}, "321!1"},
             {1000, 3, {700, 300}, "310!0"},
             {1000, 3, {5000}, "30!0"},
             {10000, 7, {3000}, "75!5"},
             {0, 4, {10}, "0!0"},
         }) {
        Gate controller({.duration = 1, .scoreGoal = gate.goal, .penaltyAmount = gate.rows});
        for (const std::int32_t entry : gate.entries)
            controller.AddScore(entry);
        controller.controller.Advance();
        EXPECT_EQ(controller.penalties, gate.penalties);
        EXPECT_EQ(controller.AddScore(100), 0) << "breaks count nothing";
    }
}

// A hard drop gives 2 points a row, here 36. The goal of 30 leaves 6 beyond it, which factor 2
// turns into 12, so the gate stands at 42 and the score entry carries the extra 6. In the second
// gate 36 of 72 points halve the 4 rows. No gate runs at step 201, so that drop changes the score
// alone.
TEST(Trials, TellOfTheGateBeforeTheScore) {
    // A drop of eighteen rows in each of two gates, and one of fourteen after them, on top of two penalty rows.
    EXPECT_EQ(
        Play("seed 42\nsteps 220\ngate 100 1 30 2 GarbageWell 4\ngate 100 1 72 2 GarbageUnremovable 4\n"
             "1 HardDrop\n101 MoveLeft\n101 MoveLeft\n101 MoveLeft\n101 HardDrop\n201 HardDrop",
             {"OnCalculateBaseScore", "OnUpdateGateScore", "OnUpdateGatePenaltyMilestone", "OnUpdateScore"}),
        (Lines{"1 OnUpdateGatePenaltyMilestone GarbageWell 4", "1 OnCalculateBaseScore 36",
               "1 OnUpdateGateScore 30 12 42 30", "1 OnUpdateGatePenaltyMilestone GarbageWell 0",
               "1 OnUpdateScore HardDrop,36,0,0,0,0,6,42,42", "100 OnUpdateGatePenaltyMilestone GarbageUnremovable 4",
               "101 OnCalculateBaseScore 36", "101 OnUpdateGateScore 36 0 36 72",
               "101 OnUpdateGatePenaltyMilestone GarbageUnremovable 2", "101 OnUpdateScore HardDrop,36,0,0,0,0,0,36,78",
               "201 OnCalculateBaseScore 28", "201 OnUpdateScore HardDrop,28,0,0,0,0,0,28,106"}));
}

// Repeats the engine's draws to know the holes beforehand: the game's seed gives one for the
// gates, which draw a seed for each gate's rows. In another order, other columns would come out.
TEST(Trials, PushPenaltyRowsInFromBelow) {
    constexpr std::int32_t seed = 42;
    constexpr int none = GridWidth;
    SeededRandom random(seed);
    SeededRandom gates(random.Next());
    gates.Next(); // for the first gate, which gives no penalty
    SeededRandom penalty(gates.Next());
    // A braced list is evaluated from left to right, so the first draw is the hole of row 0.
    const std::vector<int> holes{penalty.Next(0, 10), penalty.Next(0, 10), penalty.Next(0, 10)};

    struct Case {
        GatePenaltyType type;
        std::vector<int> holes;
        std::int32_t cells;
    };
    // Three rows with a hole each have 27 cells, full ones 30. For a full row FindHole gives the
    // grid's width, for an empty one column 0.
    for (const Case& gate : std::vector<Case>{
             {GatePenaltyType::NoPenalty, {0, 0, 0}, 0},
             {GatePenaltyType::GarbageRandom, holes, 27},
             {GatePenaltyType::GarbageWell, {holes[0], holes[0], holes[0]}, 27},
             {GatePenaltyType::GarbageUnremovable, {none, none, none}, 30},
         }) {
        Game game(ReadScript("gate 5 1 0 1 GarbageRandom 0\ngate 5 1 1000 1 " + NameOf(gate.type) + " 3").rules, seed);
        game.Advance(10);
        for (int row = 0; row < 3; ++row)
            EXPECT_EQ(FindHole(game.engine, row), gate.holes[static_cast<std::size_t>(row)]) << NameOf(gate.type);
        EXPECT_EQ(game.engine.GetBoardMonominos().size(), static_cast<std::size_t>(gate.cells));
    }
}

// MoveToQueue puts the J in front of the queue and pushes the Z out at its end, so the J comes
// back after the break, where Discard brings the T.
TEST(Trials, TakeTheFallingPieceAway) {
    struct Case {
        std::string action;
        Lines queue;
        std::string next;
    };
    for (const Case& end : std::vector<Case>{
             {"Discard", {}, "81 OnSpawnTetromino T(4,18)North"},
             {"MoveToQueue",
              {"50 OnQueue J(3,7)North", "50 OnDequeue Z(0,0)North",
               "50 OnQueueUpdate J(3,7)North;T(0,0)North;I(0,0)North"},
              "81 OnSpawnTetromino J(4,18)North"},
         }) {
        const DravixData rules = ReadScript("gate 50 1 1000 1 GarbageUnremovable 1\nset transitionDuration 30\n"
                                            "set fallingTetrominoAction "
                                            + end.action)
                                     .rules;
        Game game(rules, 42, DravixEngineOptions::SafeMode, {.brief = true});
        game.Advance(1);
        game.Drop(0);
        game.Apply({DravixEventType::MoveLeft, DravixEventType::SoftDropStart});
        // Stops at step 49, one before the gate ends, with the first piece on the floor and the
        // second in soft drop.
        game.Advance(33);
        game.TakeEvents();

        game.Advance(1);
        // The lying cells move up before the garbage fills row 0, and the falling piece goes only
        // after the board has changed. The 14 cells are 4 of the first piece and 10 of the new
        // row.
        Lines expected{
            "50 OnMoveUpMonominos 0.5 4,1:S;3,1:S;4,2:S;5,2:S",
            "50 OnCreateMonominos 0.5 AddGarbage 0,0:U;1,0:U;2,0:U;3,0:U;4,0:U;5,0:U;6,0:U;7,0:U;8,0:U;9,0:U",
            "50 OnChangeBoard AddUnremovable 14", "50 OnDestroyTetromino J(3,7)North"};
        expected.insert(expected.end(), end.queue.begin(), end.queue.end());
        expected.insert(expected.end(),
                        {"50 OnFinishGate 1 1 GarbageUnremovable 1 false", "50 OnStartGateTransition 0.5"});
        EXPECT_EQ(game.TakeEvents(), expected);

        game.Advance(31);
        EXPECT_EQ(game.TakeEvents({"OnSpawnTetromino"}), (Lines{end.next}));
        game.Advance(60);
        const Lines rows = game.TakeEvents({"OnFallStep", "OnMoveDownTetromino"});
        ASSERT_EQ(rows.size(), 1u);
        EXPECT_TRUE(rows[0].starts_with("140 OnFallStep")) << "the end of the gate let soft drop go: " << rows[0];
    }
}

// The last value of OnFinishGate tells in step 5 whether the next piece will be blocked in step 6.
// Above 20 rows it still finds a place, above 21 it does not.
TEST(Trials, ForeseeThatTheNextPieceFindsNoPlace) {
    EXPECT_EQ(Play("gate 5 1 1000 1 GarbageUnremovable 20\nsteps 6", {"OnFinishGate", "OnGameOver"}),
              (Lines{"5 OnFinishGate 1 1 GarbageUnremovable 20 false"}));
    EXPECT_EQ(Play("gate 5 1 1000 1 GarbageUnremovable 21\nsteps 6", {"OnFinishGate", "OnGameOver"}),
              (Lines{"5 OnFinishGate 1 1 GarbageUnremovable 21 true", "6 OnGameOver BlockOut"}));
}

// The second gate starts in step 5, but the game ends in step 6 before that gate reports any
// progress, so just the five lines of the first gate precede the end.
TEST(Trials, StopWithTheGame) {
    const Lines events = Play("gate 5 1 1000 1 GarbageUnremovable 21\ngate 100 1 1000 1 NoPenalty 0\nsteps 10",
                              {"OnGameOver", "OnUpdateGateProgress"});
    ASSERT_EQ(events.size(), 5u + 1u);
    EXPECT_EQ(events.back(), "6 OnGameOver BlockOut");
}

// GoVantor locks the falling piece where it hangs and starts a transition from step 10 to 70. The
// cells stay on the board until then, and further calls and input have no effect meanwhile.
TEST(BattleBoardClear, EmptiesTheBoardOnce) {
    Game game(ReadScript("set goVantorTransitionSteps 60").rules, 42, DravixEngineOptions::SafeMode, {.brief = true});
    game.Advance(10);
    game.TakeEvents();
    game.engine.GoVantor();
    EXPECT_EQ(game.TakeEvents(),
              (Lines{"10 OnLockTetromino 0.25 S(4,18)North 4,18:S;3,18:S;4,19:S;5,19:S false",
                     "10 OnClearAllMonominos 10 4,18:S;3,18:S;4,19:S;5,19:S", "10 OnChangeBoard LockTetromino 4",
                     "10 OnStartVantorTransition 1", "10 OnApplyDravixEvent GoVantor,10"}));
    game.engine.GoVantor();
    game.Apply({DravixEventType::HardDrop});
    game.Advance(59);
    EXPECT_EQ(game.TakeEvents(), Lines());
    EXPECT_EQ(game.engine.GetBoardMonominos().size(), 4u);
    game.Advance(2);
    EXPECT_EQ(game.TakeEvents({"OnEndVantorTransition", "OnSpawnTetromino"}),
              (Lines{"70 OnEndVantorTransition", "71 OnSpawnTetromino J(4,18)North"}));
    EXPECT_EQ(game.engine.GetBoardMonominos().size(), 0u);
}

// GoVantor takes back the end of the game at once, and the steps count on instead of starting
// again.
TEST(BattleBoardClear, LetsAGameGoOnAfterItsEnd) {
    Game game;
    game.Advance(1);
    while (!game.engine.IsGameOver())
        game.Drop(0);
    const std::int32_t last = game.engine.Step();
    game.engine.GoVantor();
    EXPECT_FALSE(game.engine.IsGameOver());
    game.Advance(2);
    EXPECT_EQ(game.engine.Step(), last + 2);
    EXPECT_EQ(game.engine.CurrentPhase(), DravixPhaseLabel::Falling);
    EXPECT_EQ(game.engine.GetBoardMonominos().size(), 0u);
}

TEST(BattleBoardClear, MayBeAskedForWhenTheGameEnds) {
    Game game;
    int ends = 0;
    game.engine.Observables().OnGameOver.Add([&](GameOverReason) {
        ++ends;
        game.engine.GoVantor();
    });
    game.Advance(1);
    // Waits for the handler's count and not for IsGameOver, since the handler's own call takes the
    // end back.
    while (ends == 0)
        game.Drop(0);
    game.Advance(2);
    EXPECT_FALSE(game.engine.IsGameOver());
    EXPECT_EQ(game.engine.CurrentPhase(), DravixPhaseLabel::Falling);
    EXPECT_EQ(game.engine.GetBoardMonominos().size(), 0u);
}

// With 0 transition steps GoVantor changes nothing and reports nothing.
TEST(BattleBoardClear, IsOffWithoutATransition) {
    Game game(ReadScript("set goVantorTransitionSteps 0").rules);
    game.Advance(1);
    game.TakeEvents();
    game.engine.GoVantor();
    EXPECT_EQ(game.TakeEvents(), Lines());
    EXPECT_FALSE(game.engine.IsVantor());
}

} // namespace
} // namespace Quarrow::Vexa::Engine
