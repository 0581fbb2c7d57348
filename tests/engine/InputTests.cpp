/*
 * Applies single inputs to a game at a known step and compares the exact events that follow. Game
 * prints the engine's events as text lines that begin with their step, and TakeEvents hands them
 * over and empties the store; so tests call it once before the input to drop what went before, and
 * again to read the effect. The default seed makes S the first piece and J the second, on which
 * the expected lines rest. An input is reported as applied even when it changes nothing.
 */
#include "tests/engine/Game.h"

#include <gtest/gtest.h>

namespace Quarrow::Vexa::Engine {
namespace {

using enum DravixEventType;

TEST(Input, MovesTheFallingPieceAndIsPublished) {
    struct Case {
        DravixEventType input;
        Lines events;
    };
    for (const Case& known : std::vector<Case>{
             {MoveLeft,
              {"5 OnUpdateTetromino S(3,18)North", "5 OnMoveLeftTetromino S(3,18)North",
               "5 OnApplyDravixEvent MoveLeft,5"}},
             {MoveRight,
              {"5 OnUpdateTetromino S(5,18)North", "5 OnMoveRightTetromino S(5,18)North",
               "5 OnApplyDravixEvent MoveRight,5"}},
             {RotateClockwise,
              {"5 OnUpdateTetromino S(4,18)East", "5 OnRotateClockwiseTetromino S(4,18)East",
               "5 OnApplyDravixEvent RotateClockwise,5"}},
             {RotateCounterClockwise,
              {"5 OnUpdateTetromino S(4,18)West", "5 OnRotateCounterClockwiseTetromino S(4,18)West",
               "5 OnApplyDravixEvent RotateCounterClockwise,5"}},
             {SoftDropStart, {"5 OnApplyDravixEvent SoftDropStart,5"}},
             {SoftDropEnd, {"5 OnApplyDravixEvent SoftDropEnd,5"}},
             // Whatever isn't exactly one input does nothing, but counts as applied.
             {MoveLeft | MoveRight, {"5 OnApplyDravixEvent MoveLeft,MoveRight,5"}},
             {MoveLeft | SoftDropStart, {"5 OnApplyDravixEvent MoveLeft,SoftDropStart,5"}},
             {GoVantor, {"5 OnApplyDravixEvent GoVantor,5"}},
             {DravixEventType{}, {"5 OnApplyDravixEvent 0,5"}},
             {static_cast<DravixEventType>(256), {"5 OnApplyDravixEvent 256,5"}},
         }) {
        // Each case has a fresh game, since a move or soft drop left from the last one would
        // change the expected positions.
        Game game;
        game.Advance(5);
        game.TakeEvents();
        game.Apply({known.input});
        Lines expected = known.events;
        expected.push_back("5 OnEndProcessing");
        EXPECT_EQ(game.TakeEvents(), expected);
        // One more step shows that no effect comes late. Even with soft drop on, the piece does
        // not move down in the very next step.
        game.Advance(1);
        EXPECT_EQ(game.TakeEvents(), (Lines{"6 OnAdvanceStep 6", "6 OnEndProcessing"})) << "nothing else had happened";
    }
}

TEST(Input, TellsWhatBlocksASidewaysMove) {
    Game game;
    game.Advance(1);
    // The S reaches one column to the left of its own position, so from column 4 three moves bring
    // it to 1 and its leftmost cell to 0. The fourth move meets the wall.
    game.Shift(-3);
    game.TakeEvents();
    game.Apply({MoveLeft});
    EXPECT_EQ(game.TakeEvents(), (Lines{"1 OnCantMoveHorizontally S(1,18)North Left Wall",
                                        "1 OnApplyDravixEvent MoveLeft,1", "1 OnEndProcessing"}));
}

TEST(Input, TellsBeforehandWhetherAPieceCanMove) {
    using enum HorizontalDirection;
    Game game;
    EXPECT_FALSE(game.engine.TakesInputs() || game.engine.CanMove(Left)) << "before the first step";
    game.Advance(1);
    // A fixed seed gives the same inputs in each run, so a failure can be repeated.
    SeededRandom random(7);
    while (!game.engine.IsGameOver()) {
        // Asked before the input is applied, because the answer holds for the present position
        // only. Both sides must also agree while no piece is falling.
        const bool left = random.Next(0, 2) == 0, canMove = game.engine.CanMove(left ? Left : Right);
        game.TakeEvents();
        game.Apply({left ? MoveLeft : MoveRight});
        const bool moved = !game.TakeEvents({"OnMoveLeftTetromino", "OnMoveRightTetromino"}).empty();
        ASSERT_EQ(canMove, moved) << "in step " << game.engine.Step();
        // Hard drops and rotations vary the stack and the pieces' shapes, so moves get blocked by
        // more than walls, and the pile finally ends the game.
        game.Apply({random.Next(0, 9) == 0 ? HardDrop : random.Next(0, 9) == 0 ? RotateClockwise : SoftDropStart});
        game.Advance(1);
    }
    EXPECT_FALSE(game.engine.TakesInputs() || game.engine.CanMove(Left)) << "after the end";
}

TEST(Input, TellsOfARotationThatFails) {
    // Without any points to try, a rotation fails even in the open: the unshifted position is one
    // of the points too. The piece keeps facing North.
    DravixData rules;
    for (TetrominoData& piece : rules.tetrominoSet.tetrominoDatas)
        piece.superRotationPoints.clear();
    Game game(rules);
    game.Advance(1);
    game.TakeEvents();
    game.Apply({RotateClockwise});
    EXPECT_EQ(game.TakeEvents(), (Lines{"1 OnCantRotate S(4,18)North Clockwise",
                                        "1 OnApplyDravixEvent RotateClockwise,1", "1 OnEndProcessing"}));
}

TEST(Input, LocksAtOnceWithAHardDrop) {
    // The events both cases share once the piece is down. A hard drop opens and closes a lock
    // phase of its own around the lock.
    const Lines lock{"OnStartLockPhase",
                     "OnLockTetromino 0.25 S(4,0)North 4,0:S;3,0:S;4,1:S;5,1:S false",
                     "OnEndLockPhase",
                     "OnChangeBoard LockTetromino 4",
                     "OnApplyDravixEvent HardDrop,",
                     "OnEndProcessing"};
    struct Case {
        std::int32_t step;
        Lines events; // before the lock
    };
    // The piece falls one row every 60 steps from row 18. At step 60 it is in row 17, and dropping
    // 17 rows at 2 points each gives 34; at step 1080, after 18 falls, it rests in row 0 and
    // scores nothing. There the lock phase is already under way, so the drop ends it without
    // starting it first.
    for (const Case& drop : std::vector<Case>{
             {60,
              {"OnCalculateBaseScore 34", "OnUpdateScore HardDrop,34,0,0,0,0,0,34,34", "OnUpdateTetromino S(4,0)North",
               "OnHardDropTetromino 0.25 S(4,0)North 4,17 4,0 false", "OnStartLockPhase", "OnEndLockPhase"}},
             {1080, // the piece rests already
              {"OnCalculateBaseScore 0", "OnUpdateTetromino S(4,0)North",
               "OnHardDropTetromino 0.25 S(4,0)North 4,0 4,0 false", "OnEndLockPhase"}},
         }) {
        Game game;
        game.Advance(drop.step);
        game.TakeEvents();
        game.Apply({HardDrop});

        const std::string step = std::to_string(drop.step);
        Lines expected;
        // The applied event repeats the step at its end, so the line that stops at "HardDrop,"
        // gets it a second time. The score line has more after that word and is left alone.
        for (const Lines& part : {drop.events, lock})
            for (const std::string& event : part)
                expected.push_back(step + " " + event + (event.ends_with("HardDrop,") ? step : ""));
        EXPECT_EQ(game.TakeEvents(), expected);
    }
}

TEST(Input, ActsDuringTheEntryDelayOnSoftDropAlone) {
    Game game;
    game.Advance(1);
    game.Apply({HardDrop});
    game.TakeEvents();
    // No piece is falling between the lock in step 1 and the spawn in step 16. All five inputs are
    // applied, but only soft drop is remembered: the J appears unmoved and unturned, and goes down
    // in step 19, long before gravity alone would move it.
    game.Apply({MoveLeft, RotateClockwise, HardDrop, Hold, SoftDropStart});
    EXPECT_EQ(game.TakeEvents({"OnApplyDravixEvent"}).size(), 5u);
    game.Advance(18);
    EXPECT_EQ(game.TakeEvents({"OnHold", "OnSpawnTetromino", "OnMoveDownTetromino"}),
              (Lines{"16 OnSpawnTetromino J(4,18)North", "19 OnMoveDownTetromino J(4,17)North"}));
}

TEST(Input, HasATextForm) {
    EXPECT_EQ(ToString(DravixEvent{181, HardDrop}), "HardDrop (181)");
    // Combined inputs are named in a fixed order, whichever was written first.
    EXPECT_EQ(ToString(DravixEvent{5, MoveRight | MoveLeft}), "MoveLeft, MoveRight (5)");
}

} // namespace
} // namespace Quarrow::Vexa::Engine
