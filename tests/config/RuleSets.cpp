/*
 * Checks the conversion of an authored rule set into the DravixData that the engine plays by.
 * CreateConfig builds a complete configuration by hand; most tests change a part of it, convert it
 * and look at the rules or at the message of the fault. CreateDravixData starts from the id of a
 * rule set and follows the ids in it to the score, the trials and the pieces. At the end the rule
 * sets of the authored configuration are converted and played on an engine.
 */
#include "config/RuleSets.h"

#include "base/Exception.h"
#include "config/compiler/AuthoredConfig.h"
#include "engine/DravixEngine.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <functional>

namespace VEXA::Config {
namespace {

using Numbers = List<std::int16_t>;

// Fills the set and the table in one go, since a rule set holds just the letters and the table
// holds the shapes. The order of the calls becomes the order of the pieces in the converted set.
// Points are flat lists of x and y in turn.
void AddPiece(Data& config, const char* letter, double centerX, double centerY, const Numbers& cells,
              const Numbers& tests, const Numbers& corners = {}) {
    config.dravixDatas["solo"].tetrominoSet.push_back(letter);
    config.tetrominoDatas[letter] = {letter, letter, centerX, centerY, cells, corners, tests};
}

/// The engine's own rules as a configuration has them.
Data CreateConfig() {
    Data config;
    DravixData& ruleSet = config.dravixDatas["solo"];
    ruleSet.gameMode = GameMode::Marathon;
    ruleSet.stepGranulation = 60;
    ruleSet.startPositionX = 4;
    ruleSet.startPositionY = 18;
    ruleSet.lockSteps = 30;
    ruleSet.nextTetrominoSteps = 15;
    ruleSet.maxLevel = 15;
    ruleSet.scoreDataID = "usual";
    ruleSet.fallSpeedPerLevel = {60, 47, 37, 28, 21, 15, 12, 10, 8, 6, 5, 4, 3, 2, 1};
    ruleSet.levelMode = LevelMode::StepsPerLevel;
    ruleSet.stepsPerLevel = std::vector<std::int32_t>(15, 1200);
    ruleSet.normalSpeedFactor = 1;
    ruleSet.softDropSpeedFactor = 20;
    ruleSet.trialsDataID = "none";
    ruleSet.goVantorTransitionSteps = 1;

    ScoreData& score = config.scoreDatas["usual"];
    score.SoftDropScore = 1;
    score.HardDropScore = 2;
    // The index is the number of cleared rows, so the length matters: the conversion wants points
    // for up to 4 rows here, 1 for MiniTSpinLineScores and 3 for TSpinLineScores.
    score.NoTSpinLineScores = {0, 100, 300, 500, 800};
    score.MiniTSpinLineScores = {100, 200};
    score.TSpinLineScores = {400, 800, 1200, 1600};
    for (std::int32_t points = 50; points <= 1000; points += 50)
        score.comboScores.push_back(points);
    score.backToBackFactor = 0.5;
    score.allClearBackToBackBonus = 3200;
    score.allClearBonuses = {0, 800, 1200, 1800, 2000};
    score.useLevelMultiplier = true;

    // The set must exist though it has no gates, because a rule set whose trialsDataID is absent
    // or unknown is refused.
    config.trialsDatas["none"].gates = {};

    // Each row is eight numbers, that is one SuperRotationPoints of four points, so the list
    // converts into five of them.
    const Numbers testsOfI{
        0,  0, -1, 0,  -1, 1, 0, 1,  //
        -1, 0, 0,  0,  1,  1, 0, 1,  //
        2,  0, 0,  0,  -2, 1, 0, 1,  //
        -1, 0, 0,  1,  1,  0, 0, -1, //
        2,  0, 0,  -2, -2, 0, 0, 2,  //
    };
    const Numbers testsOfOthers{
        0, 0, 0, 0,  0, 0, 0,  0,  //
        0, 0, 1, 0,  0, 0, -1, 0,  //
        0, 0, 1, -1, 0, 0, -1, -1, //
        0, 0, 0, 2,  0, 0, 0,  2,  //
        0, 0, 1, 2,  0, 0, -1, 2,  //
    };
    AddPiece(config, "I", 0.5, 0, {0, 0, 1, 0, 2, 0, -1, 0}, testsOfI);
    // O has one row of tests instead of five, and T alone brings corners, which become its
    // tspinPoints.
    AddPiece(config, "O", 0.5, 0.5, {0, 0, 1, 0, 0, 1, 1, 1}, {0, 0, 0, -1, -1, -1, -1, 0});
    AddPiece(config, "T", 0, 0.5, {0, 0, -1, 0, 1, 0, 0, 1}, testsOfOthers, {-1, 1, 1, 1, -1, -1, 1, -1});
    AddPiece(config, "J", 0, 0.5, {0, 0, -1, 0, -1, 1, 1, 0}, testsOfOthers);
    AddPiece(config, "L", 0, 0.5, {0, 0, 1, 0, 1, 1, -1, 0}, testsOfOthers);
    AddPiece(config, "S", 0, 0.5, {0, 0, -1, 0, 0, 1, 1, 1}, testsOfOthers);
    AddPiece(config, "Z", 0, 0.5, {0, 0, 0, 1, -1, 1, 1, 0}, testsOfOthers);
    return config;
}

TEST(RuleSets, WithTheUsualValuesAreTheEnginesOwnRules) {
    const auto rules = CreateDravixData(CreateConfig(), "solo");
    // The engine's default is the measure, so a change to it has to be matched in CreateConfig.
    const Engine::DravixData expected = Engine::DravixData::CreateDefault();
    EXPECT_EQ(rules->gameMode, expected.gameMode);
    EXPECT_EQ(rules->stepGranulation, expected.stepGranulation);
    EXPECT_EQ(rules->startPosition, expected.startPosition);
    EXPECT_EQ(rules->lockSteps, expected.lockSteps);
    EXPECT_EQ(rules->goVantorTransitionSteps, expected.goVantorTransitionSteps);
    EXPECT_EQ(rules->nextTetrominoSteps, expected.nextTetrominoSteps);
    EXPECT_EQ(rules->maxLevel, expected.maxLevel);
    EXPECT_EQ(rules->fallSpeedPerLevel, expected.fallSpeedPerLevel);
    EXPECT_EQ(rules->normalSpeedFactor, expected.normalSpeedFactor);
    EXPECT_EQ(rules->softDropSpeedFactor, expected.softDropSpeedFactor);
    EXPECT_EQ(rules->levelMode, expected.levelMode);
    EXPECT_EQ(rules->stepsPerLevel, expected.stepsPerLevel);
    EXPECT_EQ(rules->linesPerLevel, expected.linesPerLevel);
    EXPECT_FALSE(rules->HasTrials());

    EXPECT_EQ(rules->score.useLevelMultiplier, expected.score.useLevelMultiplier);
    EXPECT_EQ(rules->score.softDropScore, expected.score.softDropScore);
    EXPECT_EQ(rules->score.hardDropScore, expected.score.hardDropScore);
    EXPECT_EQ(rules->score.linesScores, expected.score.linesScores);
    EXPECT_EQ(rules->score.comboScores, expected.score.comboScores);
    EXPECT_EQ(rules->score.backToBackFactor, expected.score.backToBackFactor);
    EXPECT_EQ(rules->score.allClearBackToBackBonus, expected.score.allClearBackToBackBonus);
    EXPECT_EQ(rules->score.allClearBonuses, expected.score.allClearBonuses);

    const auto& pieces = rules->tetrominoSet.tetrominoDatas;
    // Stops the test on a wrong count, as the loop uses one index for both lists and so depends on
    // the order of the pieces.
    ASSERT_EQ(pieces.size(), 7u);
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const Engine::TetrominoData& piece = expected.tetrominoSet.tetrominoDatas[i];
        EXPECT_EQ(pieces[i].letter, piece.letter);
        EXPECT_EQ(pieces[i].minosCenteringOffset, piece.minosCenteringOffset);
        EXPECT_EQ(pieces[i].monominosPoints, piece.monominosPoints);
        EXPECT_EQ(pieces[i].tspinPoints, piece.tspinPoints);
        EXPECT_EQ(pieces[i].superRotationPoints, piece.superRotationPoints) << Quarrow::NameOf(piece.letter);
    }
}

TEST(RuleSets, KeepTheSignOfNarrowNumbers) {
    Data config = CreateConfig();
    DravixData& ruleSet = config.dravixDatas["solo"];
    // Passing through an unsigned type would turn -1 into 255 or 65535; -128 is the lowest value
    // of a signed byte.
    ruleSet.goVantorTransitionSteps = -1;
    ruleSet.normalSpeedFactor = -1;
    ruleSet.softDropSpeedFactor = -128;
    config.scoreDatas["usual"].SoftDropScore = -1;
    config.scoreDatas["usual"].HardDropScore = -2;
    // The set has no gates so far, and reading trialGateDatas[0] below needs one.
    config.trialsDatas["none"].gates = {"gate"};
    config.trialGateDatas["gate"] = {"gate", 1, -1, 0, 1, TrialPenaltyType::NoPenalty, -2};

    const auto rules = CreateDravixData(config, "solo");
    EXPECT_EQ(rules->goVantorTransitionSteps, -1);
    EXPECT_EQ(rules->normalSpeedFactor, -1);
    EXPECT_EQ(rules->softDropSpeedFactor, -128);
    EXPECT_EQ(rules->score.softDropScore, -1);
    EXPECT_EQ(rules->score.hardDropScore, -2);
    EXPECT_EQ(rules->trials->trialGateDatas[0].level, -1);
    EXPECT_EQ(rules->trials->trialGateDatas[0].penaltyAmount, -2);

    ruleSet.startPositionX = -1;
    EXPECT_EQ(StartPosition(ruleSet), (Engine::Point2Int{-1, 18}));
}

TEST(RuleSets, TakeTheNearestFloats) {
    Data config = CreateConfig();
    config.scoreDatas["usual"].backToBackFactor = 0.29;
    config.tetrominoDatas["I"].centeringOffsetX = 0.1;
    config.trialsDatas["none"].gates = {"gate"};
    config.trialGateDatas["gate"] = {"gate", 1, 1, 0, 1.1, TrialPenaltyType::NoPenalty, 0};

    const auto rules = CreateDravixData(config, "solo");
    // The expected values carry an f because 0.29 as a double is a different number from the
    // nearest float, and EXPECT_EQ allows no tolerance.
    EXPECT_EQ(rules->score.backToBackFactor, 0.29f);
    EXPECT_EQ(rules->tetrominoSet.tetrominoDatas[0].minosCenteringOffset.x, 0.1f);
    EXPECT_EQ(rules->trials->trialGateDatas[0].frenzyFactor, 1.1f);
}

TEST(RuleSets, MeanTheEnginesValuesOfTheSameName) {
    Data config = CreateConfig();
    DravixData& ruleSet = config.dravixDatas["solo"];
    // Compared by name, since the two enumerations are separate types whose numbers need not
    // agree. A mode of 9 is let through, whereas a level mode of 7 is refused further down.
    for (const GameMode mode :
         {GameMode::Marathon, GameMode::Vantor, GameMode::Zentide, GameMode::Replay, GameMode{9}}) {
        ruleSet.gameMode = mode;
        EXPECT_EQ(Quarrow::NameOf(CreateDravixData(config, "solo")->gameMode), NameOf(mode));
    }
    ruleSet.levelMode = LevelMode::LinesPerLevel;
    ruleSet.linesPerLevel = {10, 20};
    EXPECT_EQ(CreateDravixData(config, "solo")->levelMode, Engine::LevelMode::LinesPerLevel);
    EXPECT_EQ(CreateDravixData(config, "solo")->linesPerLevel, (std::vector{10, 20}));
}

TEST(RuleSets, HaveTheirGatesInOrder) {
    Data config = CreateConfig();
    using enum TrialPenaltyType;
    // Each gate is stored under the name of its penalty, so the list of ids is at the same time
    // the list of expected penalties.
    for (const TrialPenaltyType penalty : {NoPenalty, GarbageRandom, GarbageWell, GarbageUnremovable})
        config.trialGateDatas[NameOf(penalty)] = {"", 1800, 3, 600, 2, penalty, 5};
    TrialsData& trials = config.trialsDatas["none"];
    trials.transitionDuration = 750;
    // GarbageWell stands here twice and must come out twice, at both places.
    trials.gates = {"GarbageWell", "NoPenalty", "GarbageWell", "GarbageUnremovable", "GarbageRandom"};
    // Converted before an action is chosen: left as CreateConfig has it, it comes out as Discard.
    EXPECT_EQ(ToTrialsData(config, trials).fallingTetrominoAction, Engine::FallingTetrominoAction::Discard);
    trials.fallingTetrominoAction = FallingTetrominoAction::MoveToQueue;

    const Engine::TrialsData result = ToTrialsData(config, trials);
    EXPECT_EQ(result.transitionDuration, 750);
    EXPECT_EQ(result.fallingTetrominoAction, Engine::FallingTetrominoAction::MoveToQueue);
    ASSERT_EQ(result.trialGateDatas.size(), trials.gates.size());
    for (std::size_t i = 0; i < trials.gates.size(); ++i) {
        const Engine::TrialGateData& gate = result.trialGateDatas[i];
        EXPECT_EQ(Quarrow::NameOf(gate.penaltyType), trials.gates[i]);
        EXPECT_EQ(gate.duration, 1800);
        EXPECT_EQ(gate.level, 3);
        EXPECT_EQ(gate.scoreGoal, 600);
        EXPECT_EQ(gate.frenzyFactor, 2);
        EXPECT_EQ(gate.penaltyAmount, 5);
    }
}

TEST(PointLists, MayEndWithASingleNumber) {
    using Points = std::vector<Engine::Point2Int>;
    EXPECT_EQ(ConvertToListPoint2Int(Numbers{}), Points{});
    EXPECT_EQ(ConvertToListPoint2Int(Numbers{0, 0, -1, 2}), (Points{{0, 0}, {-1, 2}}));
    // A lone number at the end serves as both x and y, so 7 becomes the point 7, 7.
    EXPECT_EQ(ConvertToListPoint2Int(Numbers{2, 5, 7}), (Points{{2, 5}, {7, 7}}));

    // 15 numbers make seven points and a lone 15, which is doubled; those eight points are two
    // full groups of four. With 14 down to 9 numbers the second group stays short, and that is
    // refused. 8 numbers would be one whole group, so the loop stops before them.
    Numbers values{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15};
    const auto tests = ConvertToListSuperRotationPoints(values);
    ASSERT_EQ(tests.size(), 2u);
    EXPECT_EQ(tests[0], (Engine::SuperRotationPoints{{1, 2}, {3, 4}, {5, 6}, {7, 8}}));
    EXPECT_EQ(tests[1], (Engine::SuperRotationPoints{{9, 10}, {11, 12}, {13, 14}, {15, 15}}));
    for (std::size_t count = 14; count > 8; --count) {
        values.resize(count);
        EXPECT_THROW(ConvertToListSuperRotationPoints(values), Quarrow::Exception) << count;
    }
}

// The converted rules are thrown away; what counts is whether and how the conversion fails.
std::string FaultOf(const Data& config, std::string_view dravixDataId) {
    try {
        CreateDravixData(config, dravixDataId);
        return "none";
    } catch (const Quarrow::Exception& fault) {
        return fault.what();
    }
}

TEST(RuleSets, AreRefusedWithTheWayToTheFault) {
    struct Case {
        std::string fault;
        std::function<void(Data&)> change;
    };
    // A message leads from the rule set through the table that holds the culprit, as in
    // dravixDatas.solo: trialsDatas.none:, so that an author finds the place. The loop below adds
    // the first part. The piece T is cut to 13 numbers, which make seven points and so no whole
    // number of groups.
    for (const Case& bad : std::vector<Case>{
             {"There is no tetrominoDatas.X.", [](Data& config) { config.dravixDatas["solo"].tetrominoSet[3] = "X"; }},
             {"There is no scoreDatas.new.", [](Data& config) { config.dravixDatas["solo"].scoreDataID = "new"; }},
             {"There is no trialsDatas.new.", [](Data& config) { config.dravixDatas["solo"].trialsDataID = "new"; }},
             {"trialsDataID is missing. A game without gates names a set that has none.",
              [](Data& config) { config.dravixDatas["solo"].trialsDataID = absent; }},
             {"trialsDatas.none: There is no trialGateDatas.7.",
              [](Data& config) { config.trialsDatas["none"].gates = {"7"}; }},
             {"tetrominoDatas.T: The letter 't' is unknown.",
              [](Data& config) { config.tetrominoDatas["T"].letter = "t"; }},
             {"tetrominoDatas.T: A list of points is cut short.",
              [](Data& config) { config.tetrominoDatas["T"].superRotationPoints.resize(13); }},
             {"scoreDatas.usual: NoTSpinLineScores needs points for up to 4 rows.",
              [](Data& config) { config.scoreDatas["usual"].NoTSpinLineScores.pop_back(); }},
             {"scoreDatas.usual: MiniTSpinLineScores needs points for up to 1 rows.",
              [](Data& config) { config.scoreDatas["usual"].MiniTSpinLineScores.pop_back(); }},
             {"scoreDatas.usual: TSpinLineScores needs points for up to 3 rows.",
              [](Data& config) { config.scoreDatas["usual"].TSpinLineScores.pop_back(); }},
             {"scoreDatas.usual: allClearBonuses needs points for up to 4 rows.",
              [](Data& config) { config.scoreDatas["usual"].allClearBonuses.pop_back(); }},
             {"The piece set must define I exactly once.",
              [](Data& config) { config.dravixDatas["solo"].tetrominoSet.push_back("I"); }},
             {"The level mode '7' is unknown.",
              [](Data& config) { config.dravixDatas["solo"].levelMode = LevelMode{7}; }},
         }) {
        Data config = CreateConfig();
        bad.change(config);
        EXPECT_EQ(FaultOf(config, "solo"), "dravixDatas.solo: " + bad.fault);
    }
    // When the rule set itself is unknown, there is no way to describe, so the message stands
    // without a prefix.
    EXPECT_EQ(FaultOf(CreateConfig(), "duo"), "There is no dravixDatas.duo.");
}

struct Drop {
    int turns;
    int columns; // to the right
};

// Plays one piece to its resting place. The turns come first, because columns counts the moves of
// the piece already turned, and the steps at the end see to it that the next piece is in play,
// which the following call relies on.
void Play(Engine::DravixEngine& engine, const Drop& drop) {
    using enum Engine::DravixEventType;
    for (int i = 0; i < drop.turns; ++i)
        engine.ApplyEvent(RotateClockwise);
    for (int i = 0; i < std::abs(drop.columns); ++i)
        engine.ApplyEvent(drop.columns < 0 ? MoveLeft : MoveRight);
    engine.ApplyEvent(HardDrop);
    for (int i = 0; i < engine.Data().nextTetrominoSteps; ++i)
        engine.AdvanceStep();
}

TEST(AuthoredRuleSets, CanBePlayed) {
    // The seed fixes the order of the pieces, and the drops below are made for that order. Another
    // seed, or another way of drawing pieces, needs a new list.
    constexpr std::int32_t seed = 1;
    constexpr Drop clearingTheBoard[] = {{0, 3}, {0, -1}, {3, 5},  {1, -4}, {0, -3},
                                         {0, 1}, {1, -1}, {0, -3}, {0, 4},  {2, 2}};
    const Data config = ReadAuthoredConfig(CONFIG);
    for (const auto& [id, ruleSet] : config.dravixDatas) {
        SCOPED_TRACE(id);
        Engine::DravixEngine engine(CreateDravixData(config, id), seed);
        // The engine tells its listeners about a rule fault; this one turns it into a test
        // failure, which SCOPED_TRACE labels with the id of the rule set.
        engine.OnRuleFault.Add([](const std::string& fault) { ADD_FAILURE() << fault; });
        std::int32_t allClearBonus = 0;
        engine.Observables().OnCalculateAllClearBonus.Add([&](std::int32_t points) { allClearBonus += points; });

        // Play advances the engine only after its drop, so the first piece needs this step
        // beforehand.
        engine.AdvanceStep();
        for (const Drop& drop : clearingTheBoard)
            Play(engine, drop);
        // Ten pieces of four cells have gone down, so an empty board means that 40 cells were
        // cleared, and the bonus shows that the scoring noticed it.
        EXPECT_TRUE(engine.GetBoardMonominos().empty()) << engine.GetBoardAsString();
        EXPECT_GT(allClearBonus, 0);
    }
}

} // namespace
} // namespace VEXA::Config
