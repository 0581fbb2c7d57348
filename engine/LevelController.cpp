/*
 * Raises the level after as many calls of Advance as its entry in stepsPerLevel says, and reports
 * it through OnChangeLevel. At MaxLevel the steps go on counting, but the level stays.
 */
#include "engine/LevelController.h"

#include <algorithm>

namespace Quarrow::Vexa::Engine {

// Levels count from 1, and those past either end take the nearest entry: in a list of 3, level 5
// reads index 2 and level 0 reads index 0. With an empty list, at() throws.
std::int32_t BaseLevelController::OfLevel(const std::vector<std::int32_t>& list, std::int32_t level) {
    const auto last = static_cast<std::int32_t>(list.size()) - 1;
    return list.at(static_cast<std::size_t>(std::max(std::min(level - 1, last), 0)));
}

StepsLevelController::StepsLevelController(std::int32_t maxLevel, const std::vector<std::int32_t>& stepsPerLevel,
                                           const std::vector<std::int32_t>& fallStepsPerLevel)
    : BaseLevelController(maxLevel, fallStepsPerLevel), stepsPerLevel(stepsPerLevel) {
    ResetSteps();
}

void StepsLevelController::ResetSteps() {
    step = 0;
    stepsForNextLevel = OfLevel(stepsPerLevel, level);
}

void StepsLevelController::StartLevel(std::int32_t value) {
    level = value;
    levelStarted = true;
    OnChangeLevel(level);
}

void StepsLevelController::CheckStartingLevel() {
    constexpr std::int32_t StartingLevel = 1;
    if (!levelStarted)
        StartLevel(StartingLevel);
}

void StepsLevelController::ChangeToLevel(std::int32_t value) {
    StartLevel(value);
    // Has to follow StartLevel, as the new limit is looked up by the new level.
    ResetSteps();
}

void StepsLevelController::Advance() {
    ++step;
    if (step >= stepsForNextLevel)
        IncreaseLevel();
}

void StepsLevelController::IncreaseLevel() {
    // Set at the top level too, or CheckStartingLevel could still go back to level 1.
    levelStarted = true;
    if (level < MaxLevel())
        ChangeToLevel(level + 1);
}

} // namespace Quarrow::Vexa::Engine
