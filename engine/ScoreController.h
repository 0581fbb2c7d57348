// Turns everything that scores into entries, and keeps the running total.
#pragma once

#include "base/Event.h"
#include "engine/DravixData.h"
#include "engine/ScoreEntry.h"

#include <string>

namespace Quarrow::Vexa::Engine {

class ScoreController {
public:
    Event<TSpinType, std::int32_t> OnAchieveTSpin;
    Event<std::int32_t> OnCalculateBaseScore;
    Event<std::int32_t> OnCalculateBackToBackBonus;
    Event<std::int32_t> OnCalculateAllClearBackToBackBonus;
    Event<std::int32_t> OnCalculateAllClearBonus;
    /// Handlers may change the calculation.
    Event<ScoreCalculation&> OnPreUpdateScore;
    Event<const ScoreEntry&> OnUpdateScore;
    /// Raised if the rules have no entry for what was played. It scores 0 points then.
    Event<const std::string&> OnMissingScore;

    explicit ScoreController(const ScoreData& scoreData) : scoreData(scoreData) {}

    std::int32_t Score() const { return score; }
    void SetLevel(std::int32_t value) { level = value; }
    std::int32_t GetLevelBonus() const { return scoreData.useLevelMultiplier ? level : 1; }

    /// Scores one lock. A combo is worth no points.
    void SumEventScore(TSpinType tspinType, std::int32_t comboSequenceLength, bool useBackToBackBonus, bool useAllClear,
                       std::int32_t clearedNormalLines, std::int32_t clearedGarbageLines);
    /// Scores one row of a soft drop.
    void SumSoftDrop();
    void SumHardDrop(std::int32_t lines);

    static ScoreEventType GetLockEventScoreType(TSpinType tspinType, std::int32_t lines);

private:
    void SumDrop(ScoreEventType eventType, std::int32_t points);
    void SumScore(ScoreEntry entry);
    std::int32_t OrZero(std::optional<std::int32_t> points, std::string_view table, TSpinType tspinType,
                        std::int32_t lines);

    std::int32_t score = 0;
    std::int32_t level = 1;
    const ScoreData& scoreData;
};

} // namespace Quarrow::Vexa::Engine
