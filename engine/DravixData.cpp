/*
 * Answers score lookups, builds the rules of a game and checks rules before an engine gets them.
 * The builders turn seconds into steps by multiplying with the steps per second, and they don't
 * check their input. FindFault does that as a separate pass: it returns the first fault it meets
 * as a sentence, and its later checks rely on the earlier ones.
 */
#include "engine/DravixData.h"

#include "engine/Grid.h"

#include <algorithm>

namespace Quarrow::Vexa::Engine {

namespace {

// An index outside the table means that the rules have no entry, which differs from an entry of 0.
// With the default rows without a T-spin, index 4 gives 800, index 0 gives 0 and index 5 gives
// nothing.
std::optional<std::int32_t> LookUp(const std::vector<std::int32_t>& table, std::int32_t index) {
    if (index < 0 || static_cast<std::size_t>(index) >= table.size())
        return std::nullopt;
    return table[static_cast<std::size_t>(index)];
}

} // namespace

std::optional<std::int32_t> ScoreData::GetLineClearScore(std::int32_t totalLines, TSpinType tspinType) const {
    const auto scores = linesScores.find(tspinType);
    return scores == linesScores.end() ? std::nullopt : LookUp(scores->second, totalLines);
}

std::optional<std::int32_t> ScoreData::GetAllClearBonus(std::int32_t clearedLines) const {
    return LookUp(allClearBonuses, clearedLines);
}

// Combos count from 1, so length 3 reads index 2, which is 150 by default. Lengths above 20 share
// the entry of 20. A length of 0 becomes a huge index, and at() throws.
std::int32_t ScoreData::GetComboScore(std::int32_t comboLength) const {
    return comboScores.at(static_cast<std::size_t>(std::min(comboLength, 20) - 1));
}

// At 60 steps a second, a trial of 30 seconds lasts 1800 steps. With a score of 500 per level,
// gate 3 has the goal 1500. If levels is 0, there are no gates and HasTrials() is false.
TrialsData TrialsData::CreateTrialsData(std::int32_t stepGranulation, std::int32_t levels, std::int32_t trialDuration,
                                        std::int32_t transitionDuration, std::int32_t scorePerLevel,
                                        GatePenaltyType penaltyType, std::int32_t penaltyPerLevel,
                                        FallingTetrominoAction fallingTetrominoAction) {
    TrialsData trials{stepGranulation * transitionDuration, fallingTetrominoAction, {}};
    for (std::int32_t i = 1; i <= levels; ++i)
        trials.trialGateDatas.push_back(
            {stepGranulation * trialDuration, i, i * scorePerLevel, 1, penaltyType, i * penaltyPerLevel});
    return trials;
}

TrialsData TrialsData::CreateTrialsData(std::int32_t stepGranulation, const TrialGateLists& gates,
                                        std::int32_t transitionDuration,
                                        FallingTetrominoAction fallingTetrominoAction) {
    TrialsData trials{stepGranulation * transitionDuration, fallingTetrominoAction, {}};
    // The list of levels sets the number of gates. A shorter list among the others makes at()
    // throw, and surplus entries are ignored.
    for (std::size_t i = 0; i < gates.levels.size(); ++i)
        trials.trialGateDatas.push_back({stepGranulation * gates.trialDurations.at(i), gates.levels[i],
                                         gates.scoreGoals.at(i), 1, gates.penaltyTypes.at(i),
                                         gates.penaltyAmounts.at(i)});
    return trials;
}

DravixData DravixData::CreateDravixData(std::optional<std::int32_t> stepGranulation, std::optional<GameMode> gameMode,
                                        std::optional<TrialsData> trials) {
    DravixData rules = CreateDefault();
    // Lock delay and entry delay keep their length in seconds: a half and a quarter. 60 steps a
    // second give 30 and 15, the defaults. The fall steps and level lengths aren't scaled. Below 4
    // steps a second the entry delay is cut to 0, which FindFault rejects.
    if (stepGranulation) {
        rules.stepGranulation = *stepGranulation;
        rules.lockSteps = *stepGranulation / 2;
        rules.nextTetrominoSteps = *stepGranulation / 4;
    }
    if (gameMode)
        rules.gameMode = *gameMode;
    if (trials)
        rules.trials = std::move(trials);
    return rules;
}

namespace {

std::optional<std::string> FindFault(const TetrominoSetData& set, Point2Int startPosition) {
    if (!IsInsideGrid(startPosition))
        return "The start position lies outside the board.";
    // A letter defined twice is as much a fault as a missing one. Further pieces with other
    // letters may be in the set.
    for (const TetrominoLetter letter : {TetrominoLetter::I, TetrominoLetter::O, TetrominoLetter::S, TetrominoLetter::Z,
                                         TetrominoLetter::L, TetrominoLetter::J, TetrominoLetter::T}) {
        const auto isLetter = [=](const TetrominoData& piece) { return piece.letter == letter; };
        if (std::count_if(set.tetrominoDatas.begin(), set.tetrominoDatas.end(), isLetter) != 1)
            return "The piece set must define " + NameOf(letter) + " exactly once.";
    }
    for (const TetrominoData& piece : set.tetrominoDatas) {
        if (!IsTetromino(piece.letter))
            continue; // no game deals it
        if (piece.monominosPoints.size() != 4)
            return "The piece " + NameOf(piece.letter) + " must have four cells.";
        if (!piece.tspinPoints.empty() && piece.tspinPoints.size() != 4)
            return "The piece " + NameOf(piece.letter) + " must have four corners or none.";
        // Each cell is tested at the start position and one row lower, so a new piece can fall at
        // least once on an empty board.
        for (const Point2Int cell : piece.monominosPoints)
            if (!IsInsideGrid(startPosition + cell) || !IsInsideGrid(startPosition + cell + Point2Int::down))
                return "The start position leaves no room for the piece " + NameOf(piece.letter) + " and a row below.";
    }
    return std::nullopt;
}

std::optional<std::string> FindFault(const TrialsData& trials) {
    if (trials.transitionDuration < 0)
        return "The break between two gates can't be shorter than 0 steps.";
    for (const TrialGateData& gate : trials.trialGateDatas) {
        if (gate.duration < 1)
            return "A gate must last at least 1 step.";
        // Only the upper end is checked: an amount of 0 or less passes, and the engine adds no
        // rows for it.
        if (gate.penaltyAmount > GridHeight)
            return "The penalty of a gate can't have more rows than the board.";
    }
    return std::nullopt;
}

} // namespace

std::optional<std::string> FindFault(const DravixData& rules) {
    if (rules.stepGranulation < 1)
        return "There must be at least 1 step a second.";
    if (rules.fallSpeedPerLevel.empty())
        return "The list of fall steps by level is empty.";
    // The minimum of an empty list can't be read, so the check for emptiness has to come first.
    if (*std::min_element(rules.fallSpeedPerLevel.begin(), rules.fallSpeedPerLevel.end()) < 1)
        return "The fall steps of a level can't be lower than 1.";
    if (rules.nextTetrominoSteps < 1)
        return "The next piece must come at least 1 step after a lock.";
    if (rules.levelMode != LevelMode::StepsPerLevel && rules.levelMode != LevelMode::LinesPerLevel)
        return "The level mode '" + NameOf(rules.levelMode) + "' is unknown.";
    // Only the list of the chosen mode is needed, so the other may stay empty, as linesPerLevel is
    // by default. The choice takes any mode but StepsPerLevel for LinesPerLevel, which holds only
    // because unknown modes are turned away above.
    if ((rules.levelMode == LevelMode::StepsPerLevel ? rules.stepsPerLevel : rules.linesPerLevel).empty())
        return "The level mode " + NameOf(rules.levelMode) + " needs its list of level lengths.";
    if (const auto fault = FindFault(rules.tetrominoSet, rules.startPosition))
        return fault;
    return rules.trials ? FindFault(*rules.trials) : std::nullopt;
}

} // namespace Quarrow::Vexa::Engine
