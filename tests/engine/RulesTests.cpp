/*
 * Checks the rules data before a game is played with it: the default values and piece shapes, the
 * score tables, and the builders that turn seconds and flat number lists into rules. The FindFault
 * tests start from CreateDefault, change it, and expect either no fault or a message that names
 * the change. No engine runs here, and the tests share no state, so their order doesn't matter.
 */
#include "engine/DravixData.h"
#include "engine/DravixEngineException.h"
#include "tests/engine/Board.h"

#include <gtest/gtest.h>

#include <functional>
#include <limits>

namespace Quarrow::Vexa::Engine {
namespace {

using Numbers = std::vector<std::int32_t>;
using Flat = std::vector<std::int16_t>;

TEST(Rules, HaveTheUsualDefaults) {
    const DravixData rules = DravixData::CreateDefault();
    EXPECT_EQ(rules.gameMode, GameMode::Marathon);
    EXPECT_EQ(rules.stepGranulation, 60);
    EXPECT_EQ(rules.startPosition, (Point2Int{4, 18}));
    EXPECT_EQ(rules.lockSteps, 30);
    EXPECT_EQ(rules.nextTetrominoSteps, 15);
    EXPECT_EQ(rules.goVantorTransitionSteps, 1);
    EXPECT_EQ(rules.softDropSpeedFactor, 20);
    EXPECT_EQ(rules.levelMode, LevelMode::StepsPerLevel);
    // Parentheses make fifteen entries of 1200; braces would make a list of the two numbers 15 and
    // 1200. The fall speeds have fifteen entries too.
    EXPECT_EQ(rules.stepsPerLevel, Numbers(15, 1200));
    EXPECT_EQ(rules.fallSpeedPerLevel, (Numbers{60, 47, 37, 28, 21, 15, 12, 10, 8, 6, 5, 4, 3, 2, 1}));
    EXPECT_FALSE(rules.HasTrials());
    // Floats are compared exactly here, so the expected values are written as calculations, 1/60
    // and then times 15, and not as rounded decimals.
    EXPECT_EQ(rules.StepTime(), 1.0f / 60);
    EXPECT_EQ(rules.NextTetrominoDelay(), 1.0f / 60 * 15);
}

TEST(Rules, DealTheSevenUsualPieces) {
    const std::vector<std::pair<TetrominoLetter, Rows>> pictures{
        {TetrominoLetter::I, {"...IIII..."}},
        {TetrominoLetter::O, {"....OO....", "....OO...."}},
        {TetrominoLetter::T, {"....T.....", "...TTT...."}},
        {TetrominoLetter::J, {"...J......", "...JJJ...."}},
        {TetrominoLetter::L, {".....L....", "...LLL...."}},
        {TetrominoLetter::S, {"....SS....", "...SS....."}},
        {TetrominoLetter::Z, {"...ZZ.....", "....ZZ...."}},
    };
    ASSERT_EQ(defaultPieces.tetrominoDatas.size(), pictures.size());
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        Tetromino piece(defaultPieces.tetrominoDatas[i]);
        EXPECT_EQ(piece.Letter(), pictures[i].first);
        // The point is the piece's origin. With it in the lowest row, the cells of an unturned
        // piece lie in rows 0 and 1, and the pictures show the upper one first.
        piece.SetPoint({4, 0});
        Matrix board;
        board.ApplyTetromino(piece);
        EXPECT_EQ(Read(board), pictures[i].second);
    }
}

TEST(ScoreData, FindsPointsOrNothing) {
    const ScoreData score;
    EXPECT_EQ(score.GetLineClearScore(4, TSpinType::NoTSpin), 800);
    EXPECT_EQ(score.GetLineClearScore(1, TSpinType::MiniTSpin), 200);
    EXPECT_EQ(score.GetLineClearScore(3, TSpinType::TSpin), 1600);
    // A missing entry, a negative row count and an unknown kind must each give nullopt instead of
    // reading outside a table.
    EXPECT_EQ(score.GetLineClearScore(2, TSpinType::MiniTSpin), std::nullopt);
    EXPECT_EQ(score.GetLineClearScore(-1, TSpinType::NoTSpin), std::nullopt);
    EXPECT_EQ(score.GetLineClearScore(0, static_cast<TSpinType>(3)), std::nullopt);
    EXPECT_EQ(score.GetAllClearBonus(4), 2000);
    EXPECT_EQ(score.GetAllClearBonus(5), std::nullopt);
    // Each combo step adds 50 points, so 19 give 950, but only up to a limit: 25 would make 1250
    // and get 1000.
    EXPECT_EQ(score.GetComboScore(1), 50);
    EXPECT_EQ(score.GetComboScore(19), 950);
    EXPECT_EQ(score.GetComboScore(25), 1000);
}

TEST(Rules, ScaleWithTheStepsPerSecond) {
    // Half the steps per second halves the step counts, rounded down: 30 becomes 15, and 15
    // becomes 7.
    const DravixData rules = DravixData::CreateDravixData(30);
    EXPECT_EQ(rules.stepGranulation, 30);
    EXPECT_EQ(rules.lockSteps, 15);
    EXPECT_EQ(rules.nextTetrominoSteps, 7);
    EXPECT_EQ(rules.gameMode, GameMode::Marathon);

    // Empty braces leave the steps per second open, which gives 60. The inner {{}} is a list with
    // one default gate, and that is enough for HasTrials.
    const DravixData gated = DravixData::CreateDravixData({}, GameMode::Zentide, TrialsData{0, {}, {{}}});
    EXPECT_EQ(gated.stepGranulation, 60);
    EXPECT_EQ(gated.lockSteps, 30);
    EXPECT_EQ(gated.gameMode, GameMode::Zentide);
    EXPECT_TRUE(gated.HasTrials());
    EXPECT_FALSE(DravixData::CreateDravixData({}, {}, TrialsData{}).HasTrials()) << "no gate, no trials";
}

std::string Write(const TrialsData& trials) {
    std::string text = std::to_string(trials.transitionDuration) + " " + NameOf(trials.fallingTetrominoAction);
    for (const TrialGateData& gate : trials.trialGateDatas) {
        text += " |";
        for (const std::int32_t number : {gate.duration, gate.level, gate.scoreGoal})
            text += " " + std::to_string(number);
        text += " " + NameOf(gate.penaltyType) + " " + std::to_string(gate.penaltyAmount);
        EXPECT_EQ(gate.frenzyFactor, 1);
    }
    return text;
}

TEST(TrialsData, AreMadeFromSeconds) {
    using enum GatePenaltyType;
    // Seconds become steps: 5 * 60 = 300 between gates and 20 * 60 = 1200 for a gate. Goal and
    // penalty are multiplied by the gate's number, so the third gate asks for 3 * 1000 points and
    // threatens 3 * 2.
    EXPECT_EQ(
        Write(TrialsData::CreateTrialsData(60, 3, 20, 5, 1000, GarbageRandom, 2, FallingTetrominoAction::Discard)),
        "300 Discard | 1200 1 1000 GarbageRandom 2 | 1200 2 2000 GarbageRandom 4 | 1200 3 3000 GarbageRandom 6");
    EXPECT_EQ(Write(TrialsData::CreateTrialsData(30, {{1, 5}, {10, 20}, {700, 900}, {GarbageWell, NoPenalty}, {3, 0}},
                                                 2, FallingTetrominoAction::MoveToQueue)),
              "60 MoveToQueue | 300 1 700 GarbageWell 3 | 600 5 900 NoPenalty 0");
}

// Two numbers make a point, and eight make one entry of four points. Numbers left over throw
// instead of being dropped, so four are enough for points but not for a rotation entry.
TEST(PointLists, AreReadFromFlatNumbers) {
    EXPECT_EQ(CreateVector2IntList(Flat{1, -2, 3, 4}), (std::vector<Point2Int>{{1, -2}, {3, 4}}));
    EXPECT_EQ(CreateSuperRotationPointsList(Flat{1, 2, 3, 4, 5, 6, 7, 8}),
              (std::vector<SuperRotationPoints>{{{1, 2}, {3, 4}, {5, 6}, {7, 8}}}));
    EXPECT_THROW(CreateVector2IntList(Flat{1, 2, 3}), DravixEngineException);
    EXPECT_THROW(CreateSuperRotationPointsList(Flat{1, 2, 3, 4}), DravixEngineException);
}

TEST(FindFault, AcceptsRulesThatCanBePlayed) {
    DravixData rules = DravixData::CreateDefault();
    EXPECT_EQ(FindFault(rules), std::nullopt);
    rules.trials = TrialsData::CreateTrialsData(60, 3, 20, 0, 1000, GatePenaltyType::GarbageWell, 2, {});
    rules.startPosition = {4, 1}; // nothing below but the floor
    // Only the list of the chosen level mode is needed, and it may be shorter than the list of
    // fall speeds.
    rules.levelMode = LevelMode::LinesPerLevel;
    rules.stepsPerLevel.clear();
    rules.linesPerLevel = {10};
    rules.tetrominoSet.tetrominoDatas[0].superRotationPoints.clear(); // a piece that can't turn
    for (const TetrominoLetter neverDealt : {TetrominoLetter::G, TetrominoLetter::U})
        rules.tetrominoSet.tetrominoDatas.push_back({.letter = neverDealt, .monominosPoints = {{0, 0}}});
    EXPECT_EQ(FindFault(rules), std::nullopt);
}

TEST(FindFault, NamesWhatMakesAGameImpossible) {
    struct Case {
        std::string fault;
        std::function<void(DravixData&)> change;
    };
    // The return type has to be spelled out: without it the lambda would return a copy, and the
    // changes would be lost.
    const auto firstPiece = [](DravixData& rules) -> TetrominoData& { return rules.tetrominoSet.tetrominoDatas[0]; };
    for (const Case& bad : std::vector<Case>{
             {"step a second", [](auto& rules) { rules.stepGranulation = 0; }},
             {"fall steps by level is empty", [](auto& rules) { rules.fallSpeedPerLevel.clear(); }},
             {"fall steps of a level", [](auto& rules) { rules.fallSpeedPerLevel[7] = 0; }},
             {"next piece", [](auto& rules) { rules.nextTetrominoSteps = 0; }},
             {"level mode '2'", [](auto& rules) { rules.levelMode = static_cast<LevelMode>(2); }},
             {"StepsPerLevel needs its list", [](auto& rules) { rules.stepsPerLevel.clear(); }},
             {"LinesPerLevel needs its list", [](auto& rules) { rules.levelMode = LevelMode::LinesPerLevel; }},
             {"define Z exactly once", [](auto& rules) { rules.tetrominoSet.tetrominoDatas.pop_back(); }},
             {"define I exactly once", [](auto& rules) { rules.tetrominoSet.tetrominoDatas.emplace_back(); }},
             {"I must have four cells", [=](auto& rules) { firstPiece(rules).monominosPoints.pop_back(); }},
             {"I must have four corners or none", [=](auto& rules) { firstPiece(rules).tspinPoints.resize(1); }},
             {"A gate must last", [](auto& rules) { rules.trials.emplace().trialGateDatas.resize(1); }},
             {"more rows than the board",
              [](auto& rules) { rules.trials = {0, {}, {{1, 1, 1, 1, GatePenaltyType::GarbageWell, 41}}}; }},
             {"between two gates", [](auto& rules) { rules.trials.emplace().transitionDuration = -1; }},
         }) {
        DravixData rules = DravixData::CreateDefault();
        bad.change(rules);
        // Rules without a fault give "nothing", which contains none of the expected texts and so
        // fails below.
        const std::string fault = FindFault(rules).value_or("nothing");
        EXPECT_NE(fault.find(bad.fault), std::string::npos) << "expected: " << bad.fault << "\nfound: " << fault;
    }
}

// Refused are starts too near the floor, at or beyond a side wall, and above the board. At {0,
// 18}, for one, the S would need column -1, and at {9, 18} column 10. The largest integer stands
// for rows where adding a cell's offset would overflow.
TEST(FindFault, WantsAStartPositionWhereEveryPieceFits) {
    constexpr std::int32_t highest = std::numeric_limits<std::int32_t>::max();
    for (const Point2Int start : {Point2Int{4, 0}, {-1, 18}, {0, 18}, {9, 18}, {4, 40}, {4, highest}}) {
        DravixData rules = DravixData::CreateDefault();
        rules.startPosition = start;
        EXPECT_NE(FindFault(rules), std::nullopt) << ToString(start);
    }
}

} // namespace
} // namespace Quarrow::Vexa::Engine
