// Statistics of a game, counted from an engine's events.
#pragma once

#include "engine/DravixEngineObservables.h"

#include <memory>
#include <string>
#include <vector>

namespace Quarrow::Vexa::Engine {

// Pairs the counters for general play with those for gates, so that one call to SetEnabled
// switches both. Neither counts until then. Their event handlers keep their addresses, so a
// counter must stay where it was built.
class EventCounter {
public:
    /// Counts only while enabled.
    class BaseEventCounter : public Trackable {
    public:
        explicit BaseEventCounter(DravixEngineObservables& observables);

        bool enabled = false;
        std::int32_t hardDropsCount = 0;
        // Counts rows, not clears: three rows at once add 3 here and 1 to tripleLineClearCount.
        std::int32_t lineClearsCount = 0;
        std::int32_t singleLineClearCount = 0;
        std::int32_t doubleLineClearCount = 0;
        std::int32_t tripleLineClearCount = 0;
        std::int32_t dravixCount = 0; // four rows at once
        // Every cleared row goes into exactly one of the next two counts, so together they make up
        // lineClearsCount.
        std::int32_t normalLinesClearedCount = 0;
        std::int32_t garbageLinesClearedCount = 0;
        // Includes spins that clear nothing, so it may exceed the sum of the three counts below.
        std::int32_t tSpinsCount = 0;
        std::int32_t tSpinSinglesCount = 0;
        std::int32_t tSpinDoublesCount = 0;
        std::int32_t tSpinTriplesCount = 0;
        std::int32_t miniTSpinsCount = 0;
        std::int32_t miniTSpinSinglesCount = 0;
        std::int32_t backToBackCount = 0;
        std::int32_t moveTetrominoDownCount = 0; // rows of soft drop
        std::int32_t moveTetrominoLeftCount = 0;
        std::int32_t moveTetrominoRightCount = 0;
        std::int32_t rotateTetrominoClockwiseCount = 0;
        std::int32_t rotateTetrominoCounterClockwiseCount = 0;

        std::string ToString() const;

    private:
        void CountClearedLines(float duration, Monominos monominos, std::span<const std::int32_t> clearedLines);
        void CountTSpin(TSpinType tspinType, std::int32_t clearedLines);
    };

    /// Counts only while enabled.
    class TrialEventCounter : public Trackable {
    public:
        explicit TrialEventCounter(DravixEngineObservables& observables);

        bool enabled = false;
        // Normal and frenzy points together: an update of 30 and 20 adds 50.
        std::int32_t score = 0;
        std::int32_t normalScore = 0;
        std::int32_t frenzyScore = 0;
        // The row counts come from the penalty reported when a gate finishes, the cell counts from
        // the monominos created.
        std::int32_t garbageRowsAddedCount = 0;
        std::int32_t unremovableRowsAddedCount = 0;
        std::int32_t garbageMonominosAddedCount = 0;
        std::int32_t unremovableMonominosAddedCount = 0;
        std::int32_t gateNumber = 0; // the last finished gate
        float aliveSeconds = 0;      // survived in gates

        std::string ToString() const;

    private:
        void CountProgress(float seconds);
        void CountFinishedGate(std::int32_t number, GatePenaltyType penaltyType, std::int32_t penaltyAmount);
        void CountCreatedMonominos(CreateMonominoReason reason, Monominos monominos);

        // The last reported time within a gate, from which CountProgress takes the difference.
        float lastProgress = 0;
    };

    explicit EventCounter(DravixEngineObservables& observables) : base(observables), trials(observables) {}

    BaseEventCounter& Base() { return base; }
    TrialEventCounter& Trials() { return trials; }
    void SetEnabled(bool enabled) { base.enabled = trials.enabled = enabled; }

    std::string ToString(bool baseCounters = true, bool trialsCounters = true) const;

private:
    BaseEventCounter base;
    TrialEventCounter trials;
};

/// A counter for each of a range of numbers, of which at most one counts at a time.
class NumberedEventCounters : public Trackable {
protected:
    NumberedEventCounters(DravixEngineObservables& observables, std::int32_t first, std::int32_t last);

    // A number below first becomes a huge index in the cast, so at() throws for it just as for one
    // past the end.
    EventCounter& Get(std::int32_t number) { return *counters.at(static_cast<std::size_t>(number - first)); }
    void EnableOnly(std::int32_t number);
    void DisableAll();

private:
    std::int32_t first;
    // The pointers keep each counter at a fixed address while the vector grows, which the event
    // handlers need.
    std::vector<std::unique_ptr<EventCounter>> counters;
};

// Until the first OnChangeLevel, no level is counted. Going back to a level resumes its totals, as
// nothing sets them to zero.
class LevelEventCounter : NumberedEventCounters {
public:
    LevelEventCounter(DravixEngineObservables& observables, std::int32_t minLevel, std::int32_t maxLevel);

    EventCounter& GetCounterByLevel(std::int32_t level) { return Get(level); }
};

/// Between two gates, none of the counters counts.
class TrialsEventCounter : NumberedEventCounters {
public:
    TrialsEventCounter(DravixEngineObservables& observables, std::int32_t totalGates);

    EventCounter& GetCounterByGateNumber(std::int32_t gateNumber) { return Get(gateNumber); }
};

} // namespace Quarrow::Vexa::Engine
