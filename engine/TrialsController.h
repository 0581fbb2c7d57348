// Runs a gated game: gates of fixed length with a score goal, penalties for what is missing, breaks in between.
#pragma once

#include "base/Event.h"
#include "engine/DravixData.h"
#include "engine/ScoreEntry.h"

namespace Quarrow::Vexa::Engine {

/// Gate numbers count from 0, durations are in steps. The comment above an event lists its arguments.
class TrialsController {
public:
    /// Gate, number of gates, level, score goal, duration.
    Event<std::int32_t, std::int32_t, std::int32_t, std::int32_t, std::int32_t> OnStartGate;
    /// Normal points, frenzy points, the gate's score, its goal.
    Event<std::int32_t, std::int32_t, std::int32_t, std::int32_t> OnUpdateScore;
    /// Steps of the gate so far, its duration.
    Event<std::int32_t, std::int32_t> OnUpdateProgress;
    /// Gate, number of gates, penalty and its rows, what becomes of the falling piece.
    Event<std::int32_t, std::int32_t, GatePenaltyType, std::int32_t, FallingTetrominoAction> OnFinishGate;
    /// The penalty that the gate would give now.
    Event<GatePenaltyType, std::int32_t> OnUpdatePenaltyMilestone;
    Event<std::int32_t> OnStartTransition;
    Event<> OnEndTransition;

    explicit TrialsController(const DravixData& rules) : trialsData(rules.trials ? &*rules.trials : nullptr) {}

    void CheckFirstGate();
    void Advance();
    /// Splits an entry's points at the gate's goal, and replaces those beyond it by frenzy points.
    void AddScore(ScoreCalculation& calculation);
    const TrialGateData& CurrentGate() const {
        return trialsData->trialGateDatas.at(static_cast<std::size_t>(gateIndex));
    }

private:
    enum class State { Gate, Transition, Setup };

    std::int32_t TotalGates() const { return static_cast<std::int32_t>(trialsData->trialGateDatas.size()); }
    bool IsPastLastGate() const { return gateIndex >= TotalGates(); }
    void SetupGate(std::int32_t index);
    void SetupTransition();
    void AdvanceGate();
    void AdvanceTransition();
    void EndTransition();
    std::int32_t CalculatePenaltyAmount() const;
    void AnnouncePenalty(std::int32_t amount);

    const TrialsData* trialsData;
    State state = State::Setup;
    std::int32_t gateIndex = 0;
    std::int32_t gateStep = 0;
    std::int32_t gateScore = 0;  // frenzy points included
    std::int32_t targetStep = 0; // length of the gate or break, -1 after the last one
    std::int32_t targetScore = 0;
    std::int32_t transitionStep = 0;
    std::int32_t lastPenaltyAmount = 0;
};

} // namespace Quarrow::Vexa::Engine
