// The rules that an engine is built from. They are part of the game's result: a replay needs the same ones.
#pragma once

#include "engine/Enumerations.h"
#include "engine/TetrominoData.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Quarrow::Vexa::Engine {

/// The scoring tables.
struct ScoreData {
    bool useLevelMultiplier = true; // rows and all-clears are worth their points times the level
    std::int32_t softDropScore = 1; // per row
    std::int32_t hardDropScore = 2; // per row
    std::map<TSpinType, std::vector<std::int32_t>> linesScores{
        {TSpinType::NoTSpin, {0, 100, 300, 500, 800}},
        {TSpinType::MiniTSpin, {100, 200}},
        {TSpinType::TSpin, {400, 800, 1200, 1600}},
    }; // index = cleared rows
    std::vector<std::int32_t> comboScores{50,  100, 150, 200, 250, 300, 350, 400, 450, 500,
                                          550, 600, 650, 700, 750, 800, 850, 900, 950, 1000}; // unused by scoring
    float backToBackFactor = 0.5f;
    std::int32_t allClearBackToBackBonus = 3200;
    std::vector<std::int32_t> allClearBonuses{0, 800, 1200, 1800, 2000}; // index = cleared rows

    // Empty if the rules have no entry.
    std::optional<std::int32_t> GetLineClearScore(std::int32_t totalLines, TSpinType tspinType) const;
    std::optional<std::int32_t> GetAllClearBonus(std::int32_t clearedLines) const;

    std::int32_t GetComboScore(std::int32_t comboLength) const;
};

struct TrialGateData {
    std::int32_t duration = 0;  // in steps
    std::int32_t level = 1;     // forced when the gate starts
    std::int32_t scoreGoal = 0; // to be reached within the gate to avoid any penalty
    float frenzyFactor = 1;     // multiplies the points beyond the goal
    GatePenaltyType penaltyType = GatePenaltyType::NoPenalty;
    std::int32_t penaltyAmount = 0; // rows when the goal is missed entirely
};

/// Each list has one entry for each gate. Durations are in seconds.
struct TrialGateLists {
    std::vector<std::int32_t> levels;
    std::vector<std::int32_t> trialDurations;
    std::vector<std::int32_t> scoreGoals;
    std::vector<GatePenaltyType> penaltyTypes;
    std::vector<std::int32_t> penaltyAmounts;
};

struct TrialsData {
    std::int32_t transitionDuration = 0; // in steps, between two gates
    FallingTetrominoAction fallingTetrominoAction = FallingTetrominoAction::Discard;
    std::vector<TrialGateData> trialGateDatas; // in order of play

    bool HasTrials() const { return !trialGateDatas.empty(); }

    /// Makes gates 1 to `levels`. Gate i has level i, i times the score and i times the penalty. Durations in seconds.
    static TrialsData CreateTrialsData(std::int32_t stepGranulation, std::int32_t levels, std::int32_t trialDuration,
                                       std::int32_t transitionDuration, std::int32_t scorePerLevel,
                                       GatePenaltyType penaltyType, std::int32_t penaltyPerLevel,
                                       FallingTetrominoAction fallingTetrominoAction);
    static TrialsData CreateTrialsData(std::int32_t stepGranulation, const TrialGateLists& gates,
                                       std::int32_t transitionDuration, FallingTetrominoAction fallingTetrominoAction);
};

/// Shared by every engine of a game, and never changed once an engine has been built from it.
struct DravixData {
    ScoreData score;
    std::optional<TrialsData> trials; // empty if the mode has no gates
    GameMode gameMode = GameMode::Marathon;
    std::int32_t stepGranulation = 60;        // steps per second
    Point2Int startPosition{4, 18};           // of a new piece's pivot
    std::int32_t lockSteps = 30;              // lock delay
    std::int32_t goVantorTransitionSteps = 1; // length of the battle board clear; 0 or less disables it
    std::int32_t nextTetrominoSteps = 15;     // entry delay
    std::int32_t maxLevel = 15;
    TetrominoSetData tetrominoSet = CreateDefaultTetrominoSet();
    std::vector<std::int32_t> fallSpeedPerLevel{60, 47, 37, 28, 21, 15, 12, 10, 8, 6, 5, 4, 3, 2, 1}; // steps per row
    std::int32_t normalSpeedFactor = 1;
    std::int32_t softDropSpeedFactor = 20;
    LevelMode levelMode = LevelMode::StepsPerLevel;
    std::vector<std::int32_t> stepsPerLevel = std::vector<std::int32_t>(15, 1200);
    std::vector<std::int32_t> linesPerLevel;

    // These are in seconds.
    float StepTime() const { return 1.0f / static_cast<float>(stepGranulation); }
    float NextTetrominoDelay() const { return StepTime() * static_cast<float>(nextTetrominoSteps); }
    float ToSeconds(std::int32_t steps) const {
        return static_cast<float>(steps) / static_cast<float>(stepGranulation);
    }
    bool HasTrials() const { return trials && trials->HasTrials(); }

    static DravixData CreateDefault() { return {}; }
    static DravixData CreateDravixData(std::optional<std::int32_t> stepGranulation = std::nullopt,
                                       std::optional<GameMode> gameMode = std::nullopt,
                                       std::optional<TrialsData> trials = std::nullopt);
};

/// Why no game can be played by these rules, or nothing if one can. An engine doesn't check its rules, so whoever makes
/// them from outside data must check them first.
std::optional<std::string> FindFault(const DravixData& rules);

} // namespace Quarrow::Vexa::Engine
