// One scoring event, and the calculation that modifiers may change before it counts.
#pragma once

#include "engine/Arithmetic.h"
#include "engine/Enumerations.h"

#include <string>

namespace Quarrow::Vexa::Engine {

struct ScoreEntry {
    ScoreEventType eventType = ScoreEventType::None;
    std::int32_t baseScore = 0;
    std::int32_t backToBackBonusScore = 0;
    std::int32_t allClearBonusScore = 0;
    std::int32_t clearedNormalLines = 0;
    std::int32_t clearedGarbageLines = 0;
    std::int32_t modScore = 0;   // points that modifiers added or took
    std::int32_t entryScore = 0; // points of this entry after modifiers
    std::int32_t totalScore = 0; // the game's total after this entry

    bool IsBackToBack() const { return backToBackBonusScore > 0; }
    bool IsAllClear() const { return allClearBonusScore > 0; }
    bool DidClearLines() const { return clearedNormalLines > 0; }
    bool DidClearGarbage() const { return clearedGarbageLines > 0; }
    std::int32_t TotalClearedLines() const { return clearedNormalLines + clearedGarbageLines; }
    bool HasModScore() const { return modScore > 0; }

    void SetModScore(std::int32_t value) {
        modScore = value;
        entryScore = WrapAdd(entryScore, value);
        totalScore = WrapAdd(totalScore, value);
    }
};

/// The fields in one line.
std::string ToString(const ScoreEntry& entry);

struct ScoreCalculation {
    std::int32_t current = 0; // the total before the entry
    std::int32_t amount = 0;  // the entry's points before modifiers
    float multiplication = 1;
    std::int32_t addition = 0;

    void Multiply(float factor) { multiplication *= factor; }
    void Add(std::int32_t points) { addition = WrapAdd(addition, points); }

    std::int32_t CalculateModScoreAmount() const {
        const std::int32_t multiplied = Truncate(multiplication * static_cast<float>(amount));
        return WrapSubtract(WrapAdd(addition, multiplied), amount);
    }
};

} // namespace Quarrow::Vexa::Engine
