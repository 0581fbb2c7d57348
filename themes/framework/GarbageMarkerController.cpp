/*
 * Works out the numbers behind the garbage marker and passes them to the view as the board and the
 * pending penalty change. Engine events and the calls of a round break share the same two steps:
 * Setup clears the state of a gate, and CalculateValues derives the marker, the veil and the
 * hidden rows from the stack and the penalty. Initialize must come before SubscribeToEvents,
 * because some handlers use the view without checking it. SetupUpcomingTrial must come before
 * SetupPenalty, because it sets the penalty back to 0.
 */
#include "themes/framework/GarbageMarkerController.h"

#include "engine/DravixEngineObservables.h"
#include "game/board/MatrixView.h"
#include "protocol/config.h"
#include "themes/framework/GarbageMarkerView.h"

namespace Quarrow::Vexa::Theme {

void GarbageMarkerController::Initialize(const Ref<GarbageMarkerView>& garbageMarkerPrefab,
                                         const Ref<SceneObject>& prefabParent, const Ref<MatrixView>& matrixView,
                                         const Config::ZentideGameSettings& zentideGameSettings) {
    clockWarningTime = zentideGameSettings.clockWarningTime;
    view = Instantiate(garbageMarkerPrefab, prefabParent);
    view->Initialize(matrixView);
}

void GarbageMarkerController::SubscribeToEvents(Engine::DravixEngineObservables& bus) {
    using Self = GarbageMarkerController;
    observables = &bus;
    bus.OnStartGate.Add(this, &Self::StartGateHandler);
    bus.OnFinishGate.Add(this, &Self::FinishGateHandler);
    bus.OnUpdateGateScore.Add(this, &Self::UpdateGateScoreHandler);
    bus.OnUpdateGateProgress.Add(this, &Self::UpdateGateProgressHandler);
    bus.OnChangeBoard.Add(this, &Self::ChangeBoardHandler);
    bus.OnUpdateGatePenaltyMilestone.Add(this, &Self::UpdatePenaltyHandler);
}

void GarbageMarkerController::UnsubscribeToEvents() {
    using Self = GarbageMarkerController;
    // Makes a second call harmless, and a call without a subscription too; TearDown relies on
    // this.
    if (!observables)
        return;
    observables->OnStartGate.Remove(this, &Self::StartGateHandler);
    observables->OnFinishGate.Remove(this, &Self::FinishGateHandler);
    observables->OnUpdateGateScore.Remove(this, &Self::UpdateGateScoreHandler);
    observables->OnUpdateGateProgress.Remove(this, &Self::UpdateGateProgressHandler);
    observables->OnChangeBoard.Remove(this, &Self::ChangeBoardHandler);
    observables->OnUpdateGatePenaltyMilestone.Remove(this, &Self::UpdatePenaltyHandler);
    observables = nullptr;
}

void GarbageMarkerController::TearDown() {
    // The handlers must be gone before the view is, since those for score and progress would
    // otherwise use a null view.
    UnsubscribeToEvents();
    if (view)
        view->TearDown();
    view = nullptr;
}

void GarbageMarkerController::SetupUpcomingTrial(int duration, Engine::GatePenaltyType, int scoreGoal) {
    if (!view)
        return;
    Setup(scoreGoal, float(duration));
    // The penalty is 0 already, so this doesn't count as growth. It is called to draw the line at
    // the present stack: with a height of 5, the line rises from the floor to row 5.
    UpdatePenalty(0);
    view->PreTrialShow();
}

void GarbageMarkerController::SetupPenalty(int amount) {
    if (!view)
        return;
    view->ShowScoreLabel();
    UpdatePenalty(amount);
}

void GarbageMarkerController::Hide() {
    if (view)
        view->Hide();
}

void GarbageMarkerController::StartGateHandler(int gateNumber, int, int, int scoreGoal, float duration) {
    // Later gates were set up during the break. Doing it again would clear the announced penalty
    // and drop the line to the floor.
    if (gateNumber != 1)
        return;
    Setup(scoreGoal, duration);
    Show();
}

void GarbageMarkerController::FinishGateHandler(int, int, Engine::GatePenaltyType, int, bool) {
    Hide();
}

void GarbageMarkerController::UpdateGateScoreHandler(int, int, int score, int scoreGoal) {
    // Keeps the score between 0 and the goal: with a goal of 100, 120 is shown as 100 and -5 as 0.
    const int shown = std::max(std::min(score, scoreGoal), 0);
    view->UpdateScore(shown, scoreGoal);
    // The flag lets the view react once for each Setup, though scores keep coming in. It is set
    // only when the goal is reached, because the comparison is evaluated first.
    if (shown >= scoreGoal && !std::exchange(isScoreAchieved, true))
        view->ReactToScoreAchieved();
}

void GarbageMarkerController::UpdateGateProgressHandler(float time, float duration) {
    const float timeLeft = std::max(duration - time, 0.0f);
    view->UpdateTimer(time, duration, timeLeft);
    // Also happens once for each Setup. A gate no longer than the warning time warns at its first
    // progress event.
    if (timeLeft <= float(clockWarningTime) && !std::exchange(isWarningTimeReached, true))
        view->ReactToWarningTime();
}

void GarbageMarkerController::ChangeBoardHandler(Engine::ChangeBoardReason reason, Engine::Monominos board) {
    using enum Engine::ChangeBoardReason;
    // Rows count from 0, so a highest cell in row 7 gives a height of 8, and an empty board gives
    // 0. The height is stored even if the redraw below is skipped, so that the next gate starts
    // from the right stack.
    highestRowIndex = 0;
    for (const Engine::Monomino* cell : board)
        highestRowIndex = std::max(highestRowIndex, cell->Point().y + 1);
    roundBreakGarbageViz = false;
    // When the penalty itself arrives, the gate is over, and the marker is about to hide.
    if (reason != AddGarbage && reason != AddUnremovable)
        CalculateValues();
}

void GarbageMarkerController::UpdatePenaltyHandler(Engine::GatePenaltyType, int amount) {
    UpdatePenalty(amount);
}

void GarbageMarkerController::Setup(int scoreGoal, float duration) {
    // These zeros match the view, which puts its line on the floor in Setup, so the next update
    // passes on correct previous values. The height of the stack is left alone, since the board
    // carries over.
    penaltyAmount = markerHeight = veilSize = hiddenPenaltyAmount = 0;
    isScoreAchieved = isWarningTimeReached = false;
    view->Setup(scoreGoal, duration);
}

void GarbageMarkerController::Show() {
    view->Show();
}

void GarbageMarkerController::UpdatePenalty(int amount) {
    // Must be compared before the old amount is overwritten. From 0 to 3 is growth, while the same
    // or a smaller amount isn't.
    roundBreakGarbageViz = amount > penaltyAmount;
    penaltyAmount = amount;
    CalculateValues();
}

void GarbageMarkerController::CalculateValues() {
    // If HighestVisualRow were 20, a stack of 18 and a penalty of 5 would make 23: the marker
    // stops at 20, 3 rows are hidden, and the veil covers the other 2. A stack that is itself
    // above the limit can make the veil negative, which the view treats as 0.
    const int height = highestRowIndex + penaltyAmount;
    const int previousMarkerHeight = std::exchange(markerHeight, std::clamp(height, 0, MatrixView::HighestVisualRow));
    const int previousHiddenPenaltyAmount = std::exchange(hiddenPenaltyAmount, std::max(height - markerHeight, 0));
    const int previousVeilSize = std::exchange(veilSize, penaltyAmount - hiddenPenaltyAmount);

    view->UpdateHeight(markerHeight, previousMarkerHeight, roundBreakGarbageViz);
    view->UpdateHiddenGarbageRows(hiddenPenaltyAmount, previousHiddenPenaltyAmount);
    view->UpdateVeilSize(veilSize, previousVeilSize);
}

} // namespace Quarrow::Vexa::Theme
