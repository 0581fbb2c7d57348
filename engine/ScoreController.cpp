/*
 * Turns locked pieces and drops into points and keeps the running total. Locks and drops each
 * build a ScoreEntry, and both end in SumScore, the one place here that changes the total. Events
 * report the parts of a score as they are worked out, before the total changes.
 */
#include "engine/ScoreController.h"

#include <sstream>

namespace Quarrow::Vexa::Engine {

std::string ToString(const ScoreEntry& entry) {
    std::ostringstream text;
    text << "Type:" << NameOf(entry.eventType) << " Base:" << entry.baseScore
         << " BackToBack:" << entry.backToBackBonusScore << " AllClear:" << entry.allClearBonusScore
         << " NormalLines:" << entry.clearedNormalLines << " GarbageLines:" << entry.clearedGarbageLines
         << " Mod:" << entry.modScore << " Entry:" << entry.entryScore << " Total:" << entry.totalScore;
    return text.str();
}

ScoreEventType ScoreController::GetLockEventScoreType(TSpinType tspinType, std::int32_t lines) {
    using enum ScoreEventType;
    const bool isTSpin = tspinType == TSpinType::TSpin;
    const bool isMini = tspinType == TSpinType::MiniTSpin;
    switch (lines) {
    case 0:
        // Without rows, every kind other than a full T-spin gets MiniTSpin.
        return isTSpin ? TSpin : MiniTSpin;
    case 1:
        return isTSpin ? TSpinSingle : isMini ? MiniTSpinSingle : Single;
    case 2:
        // From two rows on, a mini T-spin has no type of its own and shares that of the full one.
        return isTSpin || isMini ? TSpinDouble : Double;
    case 3:
        return isTSpin || isMini ? TSpinTriple : Triple;
    case 4:
        return isTSpin || isMini ? None : Dravix;
    default:
        return None;
    }
}

// A missing table entry is reported through OnMissingScore and then counts as 0 points, so scoring
// goes on.
std::int32_t ScoreController::OrZero(std::optional<std::int32_t> points, std::string_view table, TSpinType tspinType,
                                     std::int32_t lines) {
    if (!points)
        OnMissingScore("The rules' " + std::string(table) + " have no entry for " + NameOf(tspinType) + " with "
                       + std::to_string(lines) + " rows: 0 points.");
    return points.value_or(0);
}

void ScoreController::SumEventScore(TSpinType tspinType, std::int32_t /*comboSequenceLength*/, bool useBackToBackBonus,
                                    bool useAllClear, std::int32_t clearedNormalLines,
                                    std::int32_t clearedGarbageLines) {
    const std::int32_t lines = clearedNormalLines + clearedGarbageLines;
    const std::int32_t levelBonus = GetLevelBonus();

    // With 100 points in the table and a level bonus of 3, the base is 300. A back-to-back factor
    // of 0.5 then adds 150, as it works on the base that already includes the level.
    const std::int32_t base = WrapMultiply(
        OrZero(scoreData.GetLineClearScore(lines, tspinType), "linesScores", tspinType, lines), levelBonus);
    if (tspinType != TSpinType::NoTSpin)
        OnAchieveTSpin(tspinType, lines);
    if (base != 0)
        OnCalculateBaseScore(base);

    std::int32_t backToBack = 0;
    if (useBackToBackBonus) {
        backToBack = Truncate(scoreData.backToBackFactor * static_cast<float>(base));
        OnCalculateBackToBackBonus(backToBack);
    }

    std::int32_t allClear = 0;
    // With both flags, one fixed bonus replaces the one that depends on the number of rows, and
    // that table isn't asked.
    if (useAllClear && useBackToBackBonus) {
        allClear = WrapMultiply(levelBonus, scoreData.allClearBackToBackBonus);
        OnCalculateAllClearBackToBackBonus(allClear);
    } else if (useAllClear) {
        allClear =
            WrapMultiply(levelBonus, OrZero(scoreData.GetAllClearBonus(lines), "allClearBonuses", tspinType, lines));
        OnCalculateAllClearBonus(allClear);
    }

    const std::int32_t points = WrapAdd(WrapAdd(base, backToBack), allClear);
    // Without points there is no entry, so neither OnPreUpdateScore nor OnUpdateScore is raised.
    if (points == 0)
        return;
    SumScore({GetLockEventScoreType(tspinType, lines), base, backToBack, allClear, clearedNormalLines,
              clearedGarbageLines, 0, points, WrapAdd(points, score)});
}

void ScoreController::SumSoftDrop() {
    SumDrop(ScoreEventType::SoftDrop, scoreData.softDropScore);
}

void ScoreController::SumHardDrop(std::int32_t lines) {
    // Grows with the given count but not with the level: 15 at 2 points each give 30.
    SumDrop(ScoreEventType::HardDrop, WrapMultiply(lines, scoreData.hardDropScore));
}

void ScoreController::SumDrop(ScoreEventType eventType, std::int32_t points) {
    // Raised even for 0 points, unlike the base score of a lock.
    OnCalculateBaseScore(points);
    if (points == 0)
        return;
    ScoreEntry entry{.eventType = eventType, .baseScore = points};
    entry.entryScore = points;
    entry.totalScore = WrapAdd(points, score);
    SumScore(entry);
}

// The order matters: handlers of OnPreUpdateScore still find the old total, the mod score is set
// on the entry before its points are added, and OnUpdateScore comes when the total is new.
void ScoreController::SumScore(ScoreEntry entry) {
    ScoreCalculation calculation{.current = score, .amount = entry.entryScore};
    OnPreUpdateScore(calculation);
    entry.SetModScore(calculation.CalculateModScoreAmount());
    score = WrapAdd(score, entry.entryScore);
    OnUpdateScore(entry);
}

} // namespace Quarrow::Vexa::Engine
