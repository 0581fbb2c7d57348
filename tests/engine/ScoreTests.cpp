/*
 * Checks how points are worked out, first on a ScoreController alone and then in whole games. The
 * Score class records the controller's events as text, so that a test compares both the amounts
 * and their order. The later tests play an engine with chosen seeds and altered pieces, which
 * fixes where each piece lands, and read the score entries from the recorded events. Changing a
 * seed, a piece shape or the timing of an input there changes the board that the expected numbers
 * depend on.
 */
#include "tests/engine/Game.h"

#include <gtest/gtest.h>

namespace Quarrow::Vexa::Engine {
namespace {

using enum TSpinType;

/// A score controller, and everything that it reported.
class Score {
    // Must stay above the controller: members are initialised in the order of their declaration,
    // and the controller is built from this.
    const ScoreData data;

public:
    ScoreController controller{data};

    // The handlers keep this pointer, so a Score has to stay where it was made; those of a copy
    // would write into the first object.
    explicit Score(const ScoreData& scoreData = {}) : data(scoreData) {
        const auto hear = [this](Event<std::int32_t>& event, const std::string& name) {
            event.Add([this, name](std::int32_t points) { heard += name + "(" + std::to_string(points) + ") "; });
        };
        hear(controller.OnCalculateBaseScore, "base");
        hear(controller.OnCalculateBackToBackBonus, "backToBack");
        hear(controller.OnCalculateAllClearBonus, "allClear");
        hear(controller.OnCalculateAllClearBackToBackBonus, "allClearBackToBack");
        controller.OnAchieveTSpin.Add(
            [this](TSpinType kind, std::int32_t lines) { heard += NameOf(kind) + "(" + std::to_string(lines) + ") "; });
        // Unlike the other handlers this one adds no space at the end. A text that ends in a space
        // therefore shows that no entry followed the calculation.
        controller.OnUpdateScore.Add([this](const ScoreEntry& entry) {
            heard += NameOf(entry.eventType) + " " + std::to_string(entry.entryScore);
            last = entry;
        });
    }

    std::string heard;
    // Until the first entry comes, its entryScore has to be 0, as the cases without points compare
    // it with the controller's total.
    ScoreEntry last;
};

TEST(Score, OfALockFollowsTheTables) {
    constexpr bool backToBack = true, allClear = true;
    struct Case {
        TSpinType kind;
        std::int32_t lines;
        std::int32_t level;
        bool isBackToBack;
        bool isAllClear;
        std::string heard;
    };
    // Level and table value are multiplied, and the back-to-back bonus is half of that. Four rows
    // at level 2 give 2 * 800 = 1600, a bonus of 800 and 2 * 3200 = 6400 for the empty board,
    // together 8800. An all clear in a row with another uses its own event in place of the usual
    // one.
    for (const Case& lock : std::vector<Case>{
             {NoTSpin, 0, 1, false, false, ""},
             {NoTSpin, 1, 1, false, false, "base(100) Single 100"},
             {NoTSpin, 2, 1, false, false, "base(300) Double 300"},
             {NoTSpin, 3, 1, false, false, "base(500) Triple 500"},
             {NoTSpin, 4, 1, false, false, "base(800) Dravix 800"},
             {NoTSpin, 4, 1, backToBack, false, "base(800) backToBack(400) Dravix 1200"},
             {NoTSpin, 1, 2, false, allClear, "base(200) allClear(1600) Single 1800"},
             {NoTSpin, 4, 2, backToBack, allClear, "base(1600) backToBack(800) allClearBackToBack(6400) Dravix 8800"},
             {MiniTSpin, 0, 3, false, false, "MiniTSpin(0) base(300) MiniTSpin 300"},
             {MiniTSpin, 1, 1, false, false, "MiniTSpin(1) base(200) MiniTSpinSingle 200"},
             {TSpin, 0, 3, false, false, "TSpin(0) base(1200) TSpin 1200"},
             {TSpin, 1, 1, false, false, "TSpin(1) base(800) TSpinSingle 800"},
             {TSpin, 2, 3, backToBack, false, "TSpin(2) base(3600) backToBack(1800) TSpinDouble 5400"},
             {TSpin, 3, 1, false, false, "TSpin(3) base(1600) TSpinTriple 1600"},
             // Without an entry in the tables there are no points, and without points no entry.
             {MiniTSpin, 2, 1, backToBack, false, "MiniTSpin(2) backToBack(0) "},
             {MiniTSpin, 2, 1, false, allClear, "MiniTSpin(2) allClear(1200) TSpinDouble 1200"},
         }) {
        Score score;
        score.controller.SetLevel(lock.level);
        score.controller.SumEventScore(lock.kind, 1, lock.isBackToBack, lock.isAllClear, lock.lines, 0);
        EXPECT_EQ(score.heard, lock.heard);
        EXPECT_EQ(score.controller.Score(), score.last.entryScore);
    }
}

TEST(Score, FollowsTheRules) {
    ScoreData data;
    data.useLevelMultiplier = false;
    data.softDropScore = 0;
    data.hardDropScore = 3;
    // The index in the list is the number of rows: 10 points for none, 333 for one. With the
    // multiplier off, level 7 changes nothing, and half of 333 is rounded down to 166.
    data.linesScores[NoTSpin] = {10, 333};
    Score score(data);
    score.controller.SetLevel(7);
    score.controller.SumEventScore(NoTSpin, 1, true, false, 1, 0);
    EXPECT_EQ(score.heard, "base(333) backToBack(166) Single 499");
    score.heard.clear();
    score.controller.SumSoftDrop();
    score.controller.SumHardDrop(5);
    // A drop worth 0 points still reports its base score but makes no entry; the second gives 5 *
    // 3 = 15.
    EXPECT_EQ(score.heard, "base(0) base(15) HardDrop 15");
    score.heard.clear();
    score.controller.SumEventScore(NoTSpin, 0, false, false, 0, 0);
    EXPECT_EQ(score.heard, "base(10) MiniTSpin 10") << "points for no rows at all";
    EXPECT_EQ(score.controller.Score(), 499 + 15 + 10);
}

TEST(Score, MayBeModifiedBeforeItCounts) {
    struct Case {
        float factor;
        std::int32_t addition;
        std::int32_t modScore;
    };
    // modScore is the difference from the 100 points of a single row. A factor of 0.333 leaves 33,
    // hence -67. Twice 100 less 300 is -100, hence -200, and the total falls to 20 - 100 = -80:
    // nothing stops it at zero.
    for (const Case& modifier : std::vector<Case>{{1, 50, 50}, {1.5f, 0, 50}, {0.333f, 0, -67}, {2, -300, -200}}) {
        Score score;
        score.controller.SumHardDrop(10);
        // Added after the hard drop, so it sees only the row's points; the 20 from the drop are
        // already in current.
        score.controller.OnPreUpdateScore.Add([&](ScoreCalculation& calculation) {
            EXPECT_EQ(calculation.current, 20);
            EXPECT_EQ(calculation.amount, 100);
            calculation.Multiply(modifier.factor);
            calculation.Add(modifier.addition);
        });
        score.controller.SumEventScore(NoTSpin, 1, false, false, 1, 0);
        EXPECT_EQ(score.last.modScore, modifier.modScore);
        EXPECT_EQ(score.last.entryScore, 100 + modifier.modScore);
        EXPECT_EQ(score.last.totalScore, 120 + modifier.modScore);
        EXPECT_EQ(score.controller.Score(), 120 + modifier.modScore);
    }
}

/// All pieces are squares: five side by side clear two rows and leave an empty board. Every turn of a T is a T-spin.
DravixData SquaresOnly() {
    DravixData rules;
    std::vector<TetrominoData>& pieces = rules.tetrominoSet.tetrominoDatas;
    const TetrominoData square = *std::find_if(
        pieces.begin(), pieces.end(), [](const TetrominoData& piece) { return piece.letter == TetrominoLetter::O; });
    for (TetrominoData& piece : pieces) {
        // The letters stay as they are, so a T still counts as a T although it has the shape of a
        // square.
        piece.monominosPoints = square.monominosPoints;
        piece.superRotationPoints = square.superRotationPoints;
        if (piece.letter == TetrominoLetter::T)
            piece.tspinPoints.assign(4, {99, 99}); // off the board, which counts as taken
    }
    // One row per step brings a piece from row 18 to the floor within 18 steps, and a single entry
    // keeps that speed.
    rules.fallSpeedPerLevel = {1};
    return rules;
}

TEST(Score, GivesABonusForDifficultClearsInARow) {
    Game game(SquaresOnly(), 1093); // the pieces 5, 10, 19 and 25 are T
    game.Advance(1);
    for (int piece = 0; piece < 25; ++piece) {
        // Five pieces in turn go 4 and 2 to the left, stay, and go 2 and 4 to the right, which
        // fills the column pairs from 0 and 1 to 8 and 9. Each fifth piece completes both rows.
        game.Shift(2 * (piece % 5) - 4);
        game.Advance(18); // a drop from above would undo the T-spin
        game.Drop(0, 1);
    }
    std::string heard;
    for (const std::string& line : game.TakeEvents({"OnUpdateScore"}))
        heard += line.substr(line.rfind(' ') + 1) + "\n";
    EXPECT_EQ(heard, "TSpinDouble,1200,0,1200,2,0,0,2400,2400\n"
                     "TSpinDouble,1200,600,3200,2,0,0,5000,7400\n" // locks without rows don't break the row
                     "Double,300,0,1200,2,0,0,1500,8900\n"         // this does
                     "TSpin,400,0,0,0,0,0,400,9300\n"
                     "Double,300,0,1200,2,0,0,1500,10800\n"
                     "TSpinDouble,1200,0,1200,2,0,0,2400,13200\n");
}

TEST(Score, CountsATSpinOnlyIfTheTurnWasTheLastMove) {
    struct Case {
        std::string inputs;
        std::size_t entries;
    };
    // By step 20 the piece lies on the floor, so a hard drop doesn't move it and the turn stays
    // the last move. After a turn at step 5 it still falls, by itself or by the drop, and the
    // T-spin is lost.
    for (const Case& play : std::vector<Case>{
             {"20 RotateClockwise\n20 HardDrop", 1},
             {"20 RotateClockwise", 1}, // locks by itself
             {"5 RotateClockwise\n20 HardDrop", 0},
             {"5 RotateClockwise\n5 HardDrop", 0},
             {"20 RotateClockwise\n20 MoveLeft\n20 HardDrop", 0},
             {"20 RotateClockwise\n20 MoveLeft\n20 RotateClockwise\n20 HardDrop", 1},
             // back from the hold box and written into the board where it appears
             {"20 RotateClockwise\n20 Hold\n21 HardDrop\n36 Hold\n36 CallGoVantor", 0},
         }) {
        const Script script = ReadScript("steps 60\nset hardDropScore 0\n" + play.inputs);
        DravixData rules = SquaresOnly();
        // The script supplies the score rules and the inputs, the squares come from above. With
        // hard drops worth nothing, an entry can only come from a T-spin.
        rules.score = script.rules.score;
        Game game(rules, 21); // the first piece is a T
        script.Play(game.engine);
        EXPECT_EQ(game.TakeEvents({"OnUpdateScore"}).size(), play.entries) << play.inputs;
    }
}

TEST(Score, TellsGarbageRowsFromOthers) {
    Game game(BarsOnly(ReadScript("gate 1 1 1000 1 GarbageWell 1").rules));
    game.Advance(2);
    // Bars in the nine other columns stand on the garbage row and fill rows 1 to 4. The last bar
    // goes down the hole to rows 0 to 3 and completes four rows: three ordinary ones and one of
    // garbage, the 3,1 in the entry.
    const int hole = FindHole(game.engine, 0);
    for (int column = 0; column < GridWidth; ++column)
        if (column != hole)
            game.Drop(column - 4);
    game.TakeEvents();
    game.Drop(hole - 4);
    const Lines events = game.TakeEvents({"OnUpdateScore"});
    ASSERT_EQ(events.size(), 2u);
    EXPECT_NE(events[1].find(" Dravix,800,0,0,3,1,0,800,"), std::string::npos) << events[1];
}

/// Lays L, I and O side by side on the floor and turns a T into the corner that they leave.
std::string CornerScript(const std::string& rules) {
    // L covers columns 1 to 3 of the floor, I 4 to 7 and O 8 and 9, so column 0 stays open. The T
    // slides down onto the L, and its turn moves it to (0,1), where it reaches row 0 and completes
    // it. Pieces follow 15 steps apart, the default delay, hence the steps 1, 16, 31 and 46. The
    // turn has to come after the T has landed and before it locks by itself.
    return rules + "\n" + R"(
        seed 412    # L I O T
        steps 120
        1 MoveLeft
        1 MoveLeft
        1 HardDrop
        16 MoveRight
        16 HardDrop
        31 MoveRight
        31 MoveRight
        31 MoveRight
        31 MoveRight
        31 HardDrop
        46 MoveLeft
        46 MoveLeft
        46 MoveLeft
        46 SoftDropStart
        110 RotateClockwise
        110 HardDrop
    )";
}

TEST(Score, CountsAMiniTSpin) {
    const Script script = ReadScript(CornerScript("set softDropScore 0"));
    Game game(script.rules, script.seed, DravixEngineOptions::SafeMode, {.brief = true});
    script.Play(game.engine);
    Lines events = game.TakeEvents();
    events.erase(events.begin(), std::find(events.begin(), events.end(), "110 OnRotateClockwiseTetromino T(0,1)East"));
    // The total of 308 is 200 for the T-spin and 108 for three hard drops of 18 rows at 2 points a
    // row; soft drops are set to 0 to keep it so.
    EXPECT_EQ(events, (Lines{"110 OnRotateClockwiseTetromino T(0,1)East", "110 OnApplyDravixEvent RotateClockwise,110",
                             "110 OnCalculateBaseScore 0", "110 OnUpdateTetromino T(0,1)East",
                             "110 OnHardDropTetromino 0.25 T(0,1)East 0,1 0,1 true", "110 OnEndLockPhase",
                             "110 OnStartLockPhase", "110 OnAchieveTSpin MiniTSpin 1", "110 OnCalculateBaseScore 200",
                             "110 OnUpdateScore MiniTSpinSingle,200,0,0,1,0,0,200,308",
                             "110 OnLockTetromino 0.25 T(0,1)East 0,1:T;0,2:T;0,0:T;1,1:T true", "110 OnEndLockPhase",
                             "110 OnClearLines 0.25 2,0:L;3,0:L;1,0:L;5,0:I;6,0:I;7,0:I;4,0:I;8,0:O;9,0:O;0,0:T 0",
                             "110 OnMoveDownMonominos 0.25 3,0:L;8,0:O;9,0:O;0,0:T;0,1:T;1,0:T",
                             "110 OnChangeBoard ClearLines 6", "110 OnApplyDravixEvent HardDrop,110"}));
}

TEST(Score, IsNothingWhereTheRulesHaveNoEntry) {
    // The list gets a single number, the one for no rows, so a MiniTSpin with one row finds no
    // entry.
    const Script script = ReadScript(CornerScript("set linesScores MiniTSpin 100"));
    Game game(script.rules, script.seed);
    Lines faults;
    game.engine.OnRuleFault.Add([&](const std::string& fault) { faults.push_back(fault); });
    script.Play(game.engine);
    EXPECT_EQ(faults, (Lines{"The rules' linesScores have no entry for MiniTSpin with 1 rows: 0 points."}));
    EXPECT_EQ(game.TakeEvents({"OnAchieveTSpin", "OnClearLines"}).size(), 2u) << "the game goes on";
    EXPECT_EQ(game.engine.Step(), 120);
}

TEST(Score, CountsATSpinDouble) {
    Game game(DravixData::CreateDefault(), 34); // L S I O J T
    // The first five pieces leave column 4 open in row 0 and columns 3 to 5 in row 1, with the S
    // hanging over column 5. Turned once to the left, the T slides down column 4. The second turn
    // swings it under the S, where it fills both rows.
    game.Advance(1);
    game.Drop(2);
    game.Drop(1, 1);
    game.Drop(-3);
    game.Drop(4);
    game.Drop(-3);
    game.Apply({DravixEventType::RotateCounterClockwise, DravixEventType::SoftDropStart});
    game.Advance(60);
    game.TakeEvents();
    game.Apply({DravixEventType::RotateCounterClockwise, DravixEventType::HardDrop});
    const Lines events = game.TakeEvents({"OnUpdateScore"});
    ASSERT_EQ(events.size(), 1u);
    EXPECT_NE(events[0].find(" TSpinDouble,1200,0,0,2,0,0,1200,"), std::string::npos) << events[0];
}

} // namespace
} // namespace Quarrow::Vexa::Engine
