// The level rules: a level lasts for a number of steps or of cleared rows, and has its own gravity.
#pragma once

#include "base/Event.h"

#include <cstdint>
#include <vector>

namespace Quarrow::Vexa::Engine {

class ILevelController {
public:
    virtual ~ILevelController() = default;

    Event<std::int32_t> OnChangeLevel;

    virtual std::int32_t Level() const = 0;
    virtual std::int32_t MaxLevel() const = 0;
    /// How many steps or cleared rows are missing for the next level.
    virtual std::int32_t ForNextLevel() const = 0;
    virtual void CheckStartingLevel() = 0;
    virtual void ChangeToLevel(std::int32_t level) = 0;
    /// Counts one unit: a step or a cleared row.
    virtual void Advance() = 0;
    virtual void IncreaseLevel() = 0;
    virtual std::int32_t GetFallStepsForCurrentLevel() const = 0;
    virtual std::int32_t GetFallSpeedForLevel(std::int32_t level) const = 0;
};

class BaseLevelController : public ILevelController {
public:
    std::int32_t MaxLevel() const override { return maxLevel; }
    std::int32_t GetFallStepsForCurrentLevel() const override { return GetFallSpeedForLevel(Level()); }
    std::int32_t GetFallSpeedForLevel(std::int32_t level) const override { return OfLevel(fallStepsPerLevel, level); }

protected:
    /// The lists must outlive the controller.
    BaseLevelController(std::int32_t maxLevel, const std::vector<std::int32_t>& fallStepsPerLevel)
        : maxLevel(maxLevel), fallStepsPerLevel(fallStepsPerLevel) {}

    /// The level's entry in the list. A level beyond the list takes the nearest entry.
    static std::int32_t OfLevel(const std::vector<std::int32_t>& list, std::int32_t level);

private:
    std::int32_t maxLevel;
    const std::vector<std::int32_t>& fallStepsPerLevel;
};

/// Counts steps up to the threshold of the level. A gate may force a level above the maximum.
class StepsLevelController : public BaseLevelController {
public:
    StepsLevelController(std::int32_t maxLevel, const std::vector<std::int32_t>& stepsPerLevel,
                         const std::vector<std::int32_t>& fallStepsPerLevel);

    std::int32_t Level() const override { return level; }
    std::int32_t ForNextLevel() const override { return stepsForNextLevel - step; }
    void CheckStartingLevel() override;
    void ChangeToLevel(std::int32_t value) override;
    void Advance() override;
    void IncreaseLevel() override;

private:
    void StartLevel(std::int32_t value);
    void ResetSteps();

    std::int32_t step = 0;
    std::int32_t stepsForNextLevel = 0;
    std::int32_t level = 0; // 0 until the first step
    bool levelStarted = false;
    const std::vector<std::int32_t>& stepsPerLevel;
};

/// Counts cleared rows instead of steps.
class LinesLevelController : public StepsLevelController {
public:
    using StepsLevelController::StepsLevelController;
};

} // namespace Quarrow::Vexa::Engine
