/*
 * Subscribes to the events of the chosen sets and passes lines of text to the logger. The step is
 * followed whatever the sets are, as Log puts it in front of each line. A score line is gathered
 * over several events in scoreParts and written on OnUpdateScore.
 */
#include "engine/EventLogger.h"

#include <utility>

namespace Quarrow::Vexa::Engine {

EventLogger::EventLogger(DravixEngineObservables& observables, Logger logger, EventLoggerSet logSets)
    : logger(std::move(logger)) {
    // Tests for a shared bit. None has a bit of its own that no section asks for, so alone it logs
    // nothing.
    const auto has = [=](EventLoggerSet set) {
        return (static_cast<std::int32_t>(logSets) & static_cast<std::int32_t>(set)) != 0;
    };
    observables.OnAdvanceStep.Add(this, [this](std::int32_t value) { step = value; });
    if (has(EventLoggerSet::Score))
        LogScore(observables);
    if (has(EventLoggerSet::GameOver))
        observables.OnGameOver.Add(this, [this](GameOverReason reason) { Log(NameOf(reason)); });
    if (has(EventLoggerSet::ChangeBoard))
        observables.OnChangeBoard.Add(this, [this](ChangeBoardReason reason, Monominos board) {
            Log(NameOf(reason) + ": " + std::to_string(board.size()));
        });
}

void EventLogger::LogScore(DravixEngineObservables& observables) {
    // Assigning drops the parts of the previous score, so this event has to come before the
    // bonuses, and OnUpdateScore after them. A line may read: [120] 5000 (+1200) (b(800) +
    // btb(400)).
    observables.OnCalculateBaseScore.Add(
        this, [this](std::int32_t score) { scoreParts = "b(" + std::to_string(score) + ")"; });
    const auto append = [this](auto& event, const char* name) {
        event.Add(this, [this, name](std::int32_t score) {
            scoreParts += std::string(" + ") + name + "(" + std::to_string(score) + ")";
        });
    };
    append(observables.OnCalculateBackToBackBonus, "btb");
    append(observables.OnCalculateComboScore, "c");
    append(observables.OnCalculateAllClearBackToBackBonus, "acbtb");
    append(observables.OnCalculateAllClearBonus, "ac");
    observables.OnUpdateScore.Add(this, [this](const ScoreEntry& entry) {
        Log(std::to_string(entry.totalScore) + " (+" + std::to_string(entry.entryScore) + ") (" + scoreParts + ")");
    });
}

} // namespace Quarrow::Vexa::Engine
