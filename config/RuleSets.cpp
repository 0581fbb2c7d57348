/*
 * Builds the engine's rules from configured records that refer to each other by id.
 * CreateDravixData starts at dravixDatas, and the ids of the score, the gates and the pieces go
 * through ConvertEntry, which finds the record, converts it and puts its place in front of the
 * message of a fault. Enumerations are matched by name, and point tables are checked for their
 * length. Engine::FindFault then judges the result as a whole. CheckMode is a separate step for
 * callers that need rules for a certain game.
 */
#include "config/RuleSets.h"

#include "base/Enumeration.h"
#include "base/Exception.h"

#include <string>

namespace VEXA::Config {

namespace {

using Quarrow::Exception;

/// Converts the record that the id stands for. Whatever is wrong with it is told with the way to it.
template <class Value, class Convert>
auto ConvertEntry(const std::string& tableName, const Map<std::string, Value>& table, std::string_view id,
                  Convert convert) {
    // The way grows from the inside out as the exception passes each level, for example
    // "dravixDatas.classic: tetrominoDatas.T: The letter 'Q' is unknown." A missing record is
    // thrown outside the try block, so its own way isn't put in front a second time.
    const std::string way = tableName + "." + std::string(id);
    const Value* record = table.Find(id);
    if (!record)
        throw Exception("There is no " + way + ".");
    try {
        return convert(*record);
    } catch (const Exception& fault) {
        throw Exception(way + ": " + fault.what());
    }
}

/// The engine's value of the same name. A number without a name is passed on.
template <class EngineValue, class Value>
EngineValue ByName(Value value) {
    // Going by name keeps the result right when the two enumerations number their values
    // differently. A name that the engine lacks also falls back to the number.
    return Quarrow::ValueOf<EngineValue>(NameOf(value)).value_or(static_cast<EngineValue>(value));
}

/// A number left over at the end is taken twice.
std::vector<std::int16_t> CompletePairs(std::span<const std::int16_t> values) {
    std::vector<std::int16_t> pairs(values.begin(), values.end());
    // [1, 2, 3] becomes [1, 2, 3, 3], the points (1, 2) and (3, 3). An odd size means that there
    // is a last value, so back() isn't called on an empty span.
    if (pairs.size() % 2 != 0)
        pairs.push_back(values.back());
    return pairs;
}

/// Points are looked up by the number of rows that a lock clears.
const std::vector<std::int32_t>& CheckPoints(const std::string& name, const std::vector<std::int32_t>& points,
                                             std::size_t mostRows) {
    // The index is the number of rows and starts at 0, so points for up to 4 rows need 5 entries.
    // Longer tables pass.
    if (points.size() <= mostRows)
        throw Exception(name + " needs points for up to " + std::to_string(mostRows) + " rows.");
    return points;
}

Engine::TrialGateData ToTrialGateData(const TrialGateData& gate) {
    return {
        .duration = gate.duration,
        .level = gate.level,
        .scoreGoal = gate.scoreGoal,
        .frenzyFactor = static_cast<float>(gate.frenzyFactor),
        .penaltyType = ByName<Engine::GatePenaltyType>(gate.penaltyType),
        .penaltyAmount = gate.penaltyAmount,
    };
}

// Keeps the order of the ids, and a repeated id gives its piece again.
Engine::TetrominoSetData ToTetrominoSet(const Data& config, const List<std::string>& ids) {
    Engine::TetrominoSetData set;
    for (const std::string& id : ids)
        set.tetrominoDatas.push_back(ConvertEntry("tetrominoDatas", config.tetrominoDatas, id, ToGameTetrominoData));
    return set;
}

Engine::TrialsData FindTrials(const Data& config, const Text& id) {
    // An absent id gets its own message; one that is present but unknown gets that of
    // ConvertEntry.
    if (id.IsAbsent())
        throw Exception("trialsDataID is missing. A game without gates names a set that has none.");
    return ConvertEntry("trialsDatas", config.trialsDatas, id,
                        [&](const TrialsData& trials) { return ToTrialsData(config, trials); });
}

// Braced members are evaluated in order, so a fault in the score is told before one in the gates
// or the pieces. The caller adds the id of the rule set.
Engine::DravixData ToGameDravixData(const Data& config, const DravixData& ruleSet) {
    return {
        .score = ConvertEntry("scoreDatas", config.scoreDatas, ruleSet.scoreDataID, ToGameScoreData),
        .trials = FindTrials(config, ruleSet.trialsDataID),
        .gameMode = ByName<Engine::GameMode>(ruleSet.gameMode),
        .stepGranulation = ruleSet.stepGranulation,
        .startPosition = StartPosition(ruleSet),
        .lockSteps = ruleSet.lockSteps,
        .goVantorTransitionSteps = ruleSet.goVantorTransitionSteps,
        .nextTetrominoSteps = ruleSet.nextTetrominoSteps,
        .maxLevel = ruleSet.maxLevel,
        .tetrominoSet = ToTetrominoSet(config, ruleSet.tetrominoSet),
        .fallSpeedPerLevel = ruleSet.fallSpeedPerLevel,
        .normalSpeedFactor = ruleSet.normalSpeedFactor,
        .softDropSpeedFactor = ruleSet.softDropSpeedFactor,
        .levelMode = ByName<Engine::LevelMode>(ruleSet.levelMode),
        .stepsPerLevel = ruleSet.stepsPerLevel,
        .linesPerLevel = ruleSet.linesPerLevel,
    };
}

} // namespace

std::shared_ptr<const Engine::DravixData> CreateDravixData(const Data& config, std::string_view dravixDataId) {
    return ConvertEntry("dravixDatas", config.dravixDatas, dravixDataId, [&](const DravixData& ruleSet) {
        const auto rules = std::make_shared<const Engine::DravixData>(ToGameDravixData(config, ruleSet));
        // Throwing inside the lambda lets ConvertEntry add the id to the engine's fault too. The
        // conversion comes first, so this sees only complete rules.
        if (const auto fault = Engine::FindFault(*rules))
            throw Exception(*fault);
        return rules;
    });
}

void CheckMode(const Engine::DravixData& rules, std::string_view id, Engine::GameMode mode) {
    if (rules.gameMode != mode)
        throw Exception("The rules " + std::string(id) + " are for " + Quarrow::NameOf(rules.gameMode) + ", not for "
                        + Quarrow::NameOf(mode) + ".");
    if (mode == Engine::GameMode::Zentide && !rules.HasTrials())
        throw Exception("The rules " + std::string(id) + " have no gates, which a tournament needs.");
}

Engine::Point2Int StartPosition(const DravixData& ruleSet) {
    return {ruleSet.startPositionX, ruleSet.startPositionY};
}

Engine::TetrominoData ToGameTetrominoData(const TetrominoData& piece) {
    // The letter is text in the configuration, so an unknown one has no number to fall back on,
    // unlike the values in ByName.
    const auto letter = Quarrow::ValueOf<Engine::TetrominoLetter>(piece.letter);
    if (!letter)
        throw Exception("The letter '" + piece.letter + "' is unknown.");
    return {
        .letter = *letter,
        .minosCenteringOffset = {static_cast<float>(piece.centeringOffsetX),
                                 static_cast<float>(piece.centeringOffsetY)},
        .monominosPoints = ConvertToListPoint2Int(piece.monominosPoints),
        .tspinPoints = ConvertToListPoint2Int(piece.tSpinPoints),
        .superRotationPoints = ConvertToListSuperRotationPoints(piece.superRotationPoints),
    };
}

Engine::ScoreData ToGameScoreData(const ScoreData& score) {
    using enum Engine::TSpinType;
    // The limits of 4, 1, 3 and 4 rows ask for at least 5, 2, 4 and 5 entries.
    return {
        .useLevelMultiplier = score.useLevelMultiplier,
        .softDropScore = score.SoftDropScore,
        .hardDropScore = score.HardDropScore,
        .linesScores =
            {
                {NoTSpin, CheckPoints("NoTSpinLineScores", score.NoTSpinLineScores, 4)},
                // The rare mini T-spin with two rows may go without points, as in the usual tables.
                {MiniTSpin, CheckPoints("MiniTSpinLineScores", score.MiniTSpinLineScores, 1)},
                {TSpin, CheckPoints("TSpinLineScores", score.TSpinLineScores, 3)},
            },
        .comboScores = score.comboScores,
        .backToBackFactor = static_cast<float>(score.backToBackFactor),
        .allClearBackToBackBonus = score.allClearBackToBackBonus,
        .allClearBonuses = CheckPoints("allClearBonuses", score.allClearBonuses, 4),
    };
}

Engine::TrialsData ToTrialsData(const Data& config, const TrialsData& trials) {
    // A missing fallingTetrominoAction means Discard. The list of gates starts empty and stays so
    // for a set without gates, which is how a game without them is configured.
    Engine::TrialsData result{
        .transitionDuration = trials.transitionDuration,
        .fallingTetrominoAction = ByName<Engine::FallingTetrominoAction>(
            trials.fallingTetrominoAction.value_or(FallingTetrominoAction::Discard)),
        .trialGateDatas = {},
    };
    for (const std::string& id : trials.gates)
        result.trialGateDatas.push_back(ConvertEntry("trialGateDatas", config.trialGateDatas, id, ToTrialGateData));
    return result;
}

std::vector<Engine::Point2Int> ConvertToListPoint2Int(std::span<const std::int16_t> values) {
    return Engine::CreateVector2IntList(CompletePairs(values));
}

std::vector<Engine::SuperRotationPoints> ConvertToListSuperRotationPoints(std::span<const std::int16_t> values) {
    return Engine::CreateSuperRotationPointsList(CompletePairs(values));
}

} // namespace VEXA::Config
