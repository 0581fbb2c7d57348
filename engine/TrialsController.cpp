/*
 * Runs timed gates with a score goal, and a transition after each one. CheckFirstGate starts the
 * first; Advance then counts steps, and each finished transition sets up the next gate. AddScore
 * collects points for the current gate, changes the calculation for those above the goal, and
 * announces the penalty whenever its amount changes.
 */
#include "engine/TrialsController.h"

#include <algorithm>

namespace Quarrow::Vexa::Engine {

void TrialsController::CheckFirstGate() {
    if (state == State::Setup && trialsData && trialsData->HasTrials())
        SetupGate(0);
}

void TrialsController::SetupGate(std::int32_t index) {
    gateIndex = index;
    state = State::Gate;
    if (IsPastLastGate()) {
        gateIndex = TotalGates() + 1;
        targetStep = -1;
        return;
    }
    const TrialGateData& gate = CurrentGate();
    OnStartGate(index, TotalGates(), gate.level, gate.scoreGoal, gate.duration);
    gateStep = 0;
    gateScore = 0;
    targetStep = gate.duration;
    targetScore = gate.scoreGoal;
    // Must come after the score and the goal are set, since the amount is worked out from them.
    AnnouncePenalty(CalculatePenaltyAmount());
}

void TrialsController::Advance() {
    if (state == State::Setup || IsPastLastGate())
        return;
    if (state == State::Transition)
        AdvanceTransition();
    else
        AdvanceGate();
}

void TrialsController::AdvanceGate() {
    ++gateStep;
    OnUpdateProgress(gateStep, targetStep);
    if (gateStep != targetStep)
        return;
    const TrialGateData& gate = CurrentGate();
    // Raised before the transition begins, while the gate's score still gives the penalty that is
    // due.
    OnFinishGate(gateIndex, TotalGates(), gate.penaltyType, CalculatePenaltyAmount(),
                 trialsData->fallingTetrominoAction);
    SetupTransition();
}

void TrialsController::SetupTransition() {
    state = State::Transition;
    transitionStep = 0;
    targetStep = trialsData->transitionDuration;
    OnStartTransition(targetStep);
    // AdvanceTransition counts up before it compares, so it would never meet a target of 0.
    if (targetStep == 0)
        EndTransition();
}

void TrialsController::AdvanceTransition() {
    ++transitionStep;
    if (transitionStep == targetStep)
        EndTransition();
}

void TrialsController::EndTransition() {
    OnEndTransition();
    SetupGate(gateIndex + 1);
}

// The share of the goal still missing, applied to the gate's penalty and rounded up. With a goal
// of 1000, a score of 750 and a penalty of 10, 0.25 * 10 = 2.5 gives 3. A goal of 0 returns early,
// which also avoids dividing by it.
std::int32_t TrialsController::CalculatePenaltyAmount() const {
    if (targetScore == 0)
        return 0;
    const TrialGateData& gate = CurrentGate();
    const std::int32_t missing = std::min(std::max(WrapSubtract(targetScore, gateScore), 0), targetScore);
    const float share = static_cast<float>(missing) / static_cast<float>(gate.scoreGoal);
    const float amount = share * static_cast<float>(gate.penaltyAmount);
    const std::int32_t whole = Truncate(amount);
    return whole + (amount - static_cast<float>(whole) > 0 ? 1 : 0);
}

void TrialsController::AnnouncePenalty(std::int32_t amount) {
    lastPenaltyAmount = amount;
    OnUpdatePenaltyMilestone(CurrentGate().penaltyType, amount);
}

// Splits the points at the goal and multiplies only the part above it. With a goal of 100, a score
// of 80, 50 new points and a factor of 2, normal is 20, excess 30 and frenzy 60. The calculation
// already holds the excess, so only 60 - 30 = 30 is added, and the gate's score becomes 160.
void TrialsController::AddScore(ScoreCalculation& calculation) {
    if (state != State::Gate || IsPastLastGate())
        return;
    const TrialGateData& gate = CurrentGate();
    const std::int32_t amount = calculation.amount;
    const std::int32_t scoreAfter = WrapAdd(gateScore, amount);

    std::int32_t excess = 0;
    if (gateScore >= gate.scoreGoal)
        excess = amount;
    else if (scoreAfter > gate.scoreGoal)
        excess = WrapSubtract(scoreAfter, gate.scoreGoal);
    const std::int32_t normal = WrapSubtract(amount, excess);
    const std::int32_t frenzy = Truncate(gate.frenzyFactor * static_cast<float>(excess));
    if (excess != 0)
        calculation.Add(WrapSubtract(frenzy, excess));

    gateScore = WrapAdd(gateScore, WrapAdd(normal, frenzy));
    OnUpdateScore(normal, frenzy, gateScore, gate.scoreGoal);
    const std::int32_t penalty = CalculatePenaltyAmount();
    if (penalty != lastPenaltyAmount)
        AnnouncePenalty(penalty);
}

} // namespace Quarrow::Vexa::Engine
