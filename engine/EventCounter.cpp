/*
 * Turns an engine's events into running totals, one set for general play and one for gates. The
 * constructors subscribe once, and the handlers look at the enabled flag at each event, so
 * switching a counter on or off needs no new subscription. NumberedEventCounters makes such a
 * counter for each number in a range and moves the flag among them: on a level change for levels,
 * at a gate's start and finish for gates.
 */
#include "engine/EventCounter.h"

#include <algorithm>
#include <sstream>

namespace Quarrow::Vexa::Engine {

EventCounter::BaseEventCounter::BaseEventCounter(DravixEngineObservables& observables) {
    // The handler ignores the event's arguments and adds the flag itself: 1 while enabled, 0
    // otherwise. The member pointer picks the field, so one lambda serves several counters.
    const auto count = [this](auto& event, std::int32_t BaseEventCounter::* counter) {
        event.Add(this, [this, counter](auto&&...) { this->*counter += enabled; });
    };
    count(observables.OnHardDropTetromino, &BaseEventCounter::hardDropsCount);
    count(observables.OnCalculateBackToBackBonus, &BaseEventCounter::backToBackCount);
    count(observables.OnMoveDownTetromino, &BaseEventCounter::moveTetrominoDownCount);
    count(observables.OnMoveLeftTetromino, &BaseEventCounter::moveTetrominoLeftCount);
    count(observables.OnMoveRightTetromino, &BaseEventCounter::moveTetrominoRightCount);
    count(observables.OnRotateClockwiseTetromino, &BaseEventCounter::rotateTetrominoClockwiseCount);
    count(observables.OnRotateCounterClockwiseTetromino, &BaseEventCounter::rotateTetrominoCounterClockwiseCount);
    observables.OnClearLines.Add(this, &BaseEventCounter::CountClearedLines);
    observables.OnAchieveTSpin.Add(this, &BaseEventCounter::CountTSpin);
}

// Counts a clear once by its size, and each of its rows by kind. If rows 3 and 5 go and row 5
// holds a garbage cell, lineClearsCount rises by 2, doubleLineClearCount by 1, and the normal and
// garbage row counts by 1 each.
void EventCounter::BaseEventCounter::CountClearedLines(float, Monominos monominos,
                                                       std::span<const std::int32_t> clearedLines) {
    if (!enabled)
        return;
    const auto lines = static_cast<std::int32_t>(clearedLines.size());
    lineClearsCount += lines;
    singleLineClearCount += lines == 1;
    doubleLineClearCount += lines == 2;
    tripleLineClearCount += lines == 3;
    dravixCount += lines == 4;
    for (const std::int32_t line : clearedLines) {
        // One garbage cell is enough to make the row garbage. The match relies on the removed
        // cells still giving the row in which they were cleared.
        const bool isGarbage = std::any_of(monominos.begin(), monominos.end(), [=](const Monomino* mino) {
            return mino->Point().y == line && IsGarbage(mino->Letter());
        });
        ++(isGarbage ? garbageLinesClearedCount : normalLinesClearedCount);
    }
}

// A spin without cleared rows still raises the total. A T-spin with two rows adds 1 to tSpinsCount
// and 1 to tSpinDoublesCount; a mini with two rows adds only to miniTSpinsCount.
void EventCounter::BaseEventCounter::CountTSpin(TSpinType tspinType, std::int32_t clearedLines) {
    if (!enabled)
        return;
    if (tspinType == TSpinType::TSpin) {
        ++tSpinsCount;
        tSpinSinglesCount += clearedLines == 1;
        tSpinDoublesCount += clearedLines == 2;
        tSpinTriplesCount += clearedLines == 3;
    } else if (tspinType == TSpinType::MiniTSpin) {
        ++miniTSpinsCount;
        miniTSpinSinglesCount += clearedLines == 1;
    }
}

std::string EventCounter::BaseEventCounter::ToString() const {
    std::ostringstream text;
    text << "Base:\nHardDropsCount: " << hardDropsCount << "\nLinesClearedCount: " << lineClearsCount
         << "\nTSpinsCount: " << tSpinsCount << "\nMiniTSpinsCount: " << miniTSpinsCount
         << "\nBackToBackCount: " << backToBackCount << "\nMoveTetrominoDownCount: " << moveTetrominoDownCount
         << "\nMoveTetrominoLeftCount: " << moveTetrominoLeftCount
         << "\nMoveTetrominoRightCount: " << moveTetrominoRightCount
         << "\nRotateTetrominoClockwiseCount: " << rotateTetrominoClockwiseCount
         << "\nRotateTetrominoCounterClockwiseCount: " << rotateTetrominoCounterClockwiseCount << '\n';
    return text.str();
}

EventCounter::TrialEventCounter::TrialEventCounter(DravixEngineObservables& observables) {
    observables.OnUpdateGateScore.Add(
        this, [this](std::int32_t deltaNormal, std::int32_t deltaFrenzy, std::int32_t, std::int32_t) {
            if (!enabled)
                return;
            normalScore = WrapAdd(normalScore, deltaNormal);
            frenzyScore = WrapAdd(frenzyScore, deltaFrenzy);
            score = WrapAdd(score, WrapAdd(deltaNormal, deltaFrenzy));
        });
    observables.OnFinishGate.Add(this, [this](std::int32_t number, std::int32_t, GatePenaltyType penaltyType,
                                              std::int32_t penaltyAmount,
                                              bool) { CountFinishedGate(number, penaltyType, penaltyAmount); });
    observables.OnCreateMonominos.Add(this, [this](float, CreateMonominoReason reason, Monominos monominos) {
        CountCreatedMonominos(reason, monominos);
    });
    observables.OnUpdateGateProgress.Add(this, [this](float seconds, float) { CountProgress(seconds); });
}

// The event gives the time since the gate began, so only the difference from the last report is
// added. After 12.5, a report of 0.25 is lower, so it counts from 0 and adds 0.25; the next one,
// 0.75, adds 0.5.
void EventCounter::TrialEventCounter::CountProgress(float seconds) {
    const float start = seconds < lastProgress ? 0 : lastProgress; // every gate counts its time from 0
    if (enabled)
        aliveSeconds += seconds - start;
    // Kept up while disabled too, so that a counter enabled halfway through a gate doesn't add the
    // time before that.
    lastProgress = seconds;
}

void EventCounter::TrialEventCounter::CountFinishedGate(std::int32_t number, GatePenaltyType penaltyType,
                                                        std::int32_t penaltyAmount) {
    if (!enabled)
        return;
    gateNumber = number;
    // GarbageUnremovable has its own row count, and the other penalties share one: GarbageWell
    // with an amount of 3 adds 3 to garbageRowsAddedCount.
    if (penaltyType == GatePenaltyType::GarbageUnremovable)
        unremovableRowsAddedCount += penaltyAmount;
    else if (penaltyType != GatePenaltyType::NoPenalty)
        garbageRowsAddedCount += penaltyAmount;
}

void EventCounter::TrialEventCounter::CountCreatedMonominos(CreateMonominoReason reason, Monominos monominos) {
    if (!enabled || reason != CreateMonominoReason::AddGarbage)
        return;
    for (const Monomino* mino : monominos) {
        garbageMonominosAddedCount += IsGarbage(mino->Letter());
        unremovableMonominosAddedCount += IsUnremovable(mino->Letter());
    }
}

std::string EventCounter::TrialEventCounter::ToString() const {
    std::ostringstream text;
    text << "Trials:\nScore: " << score << "\nNormalScore: " << normalScore << "\nFrenzyScore: " << frenzyScore
         << "\nGarbageRowsAddedCount: " << garbageRowsAddedCount
         << "\nGarbageMonominosAddedCount: " << garbageMonominosAddedCount << "\nAliveSeconds: " << aliveSeconds
         << "\nGateNumber: " << gateNumber << '\n';
    return text.str();
}

std::string EventCounter::ToString(bool baseCounters, bool trialsCounters) const {
    return (baseCounters ? base.ToString() : "") + (trialsCounters ? trials.ToString() : "");
}

// Both ends of the range are included, and a last below first leaves no counters. Each counter
// subscribes for itself, and starts disabled.
NumberedEventCounters::NumberedEventCounters(DravixEngineObservables& observables, std::int32_t first,
                                             std::int32_t last)
    : first(first) {
    for (std::int32_t number = first; number <= last; ++number)
        counters.push_back(std::make_unique<EventCounter>(observables));
}

// Index i stands for the number first + i: with first 1, number 3 enables index 2 and turns the
// others off. A number outside the range turns all of them off.
void NumberedEventCounters::EnableOnly(std::int32_t number) {
    for (std::size_t i = 0; i < counters.size(); ++i)
        counters[i]->SetEnabled(first + static_cast<std::int32_t>(i) == number);
}

void NumberedEventCounters::DisableAll() {
    for (const auto& counter : counters)
        counter->SetEnabled(false);
}

LevelEventCounter::LevelEventCounter(DravixEngineObservables& observables, std::int32_t minLevel, std::int32_t maxLevel)
    : NumberedEventCounters(observables, minLevel, maxLevel) {
    observables.OnChangeLevel.Add(this, [this](std::int32_t level, std::int32_t) { EnableOnly(level); });
}

TrialsEventCounter::TrialsEventCounter(DravixEngineObservables& observables, std::int32_t totalGates)
    : NumberedEventCounters(observables, 1, totalGates) {
    observables.OnStartGate.Add(this, [this](std::int32_t gateNumber, auto&&...) { EnableOnly(gateNumber); });
    // The finish has to reach the counters while they are still enabled, or CountFinishedGate
    // would ignore it. They subscribe in the base constructor, before this handler does.
    observables.OnFinishGate.Add(this, [this](auto&&...) { DisableAll(); });
}

} // namespace Quarrow::Vexa::Engine
