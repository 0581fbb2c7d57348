/*
 * Draws the garbage marker and animates its changes, from rows and seconds that it is given. Setup
 * puts the line on the floor and marks the start of a round; UpdateHeight then decides whether the
 * line moves at once or waits first, and MoveMarker picks the timing from the flags as they are
 * when the move begins. The tweens are tied to this component, so that CancelTweens can stop them
 * together before a new gate, on hiding and on destruction. Initialize has to come first, since
 * the positions depend on the matrix and its cell height.
 */
#include "themes/framework/GarbageMarkerView.h"

#include "app/util/Util.h"
#include "engine/Grid.h"
#include "game/board/MatrixView.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/FieldList.h"
#include "runtime/text/WorldText.h"

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<GarbageMarkerView> registeredGarbageMarkerView;

// Brings a count into the range that can be drawn, so callers may pass negative numbers or more
// rows than are in view.
int VisibleRows(int rows) {
    return std::clamp(rows, 0, MatrixView::HighestVisualRow);
}

} // namespace

void GarbageMarkerView::Fields(FieldList& f) {
    using Self = GarbageMarkerView;
    f("veil", &Self::veil)("scoreLabel", &Self::scoreLabel)("imageTimer", &Self::imageTimer);
    f("progressBar", &Self::progressBar)("scoreFormat", &Self::scoreFormat);
    f("roundBreakMarkerTweenDuration", &Self::roundBreakMarkerTweenDuration);
    f("roundBreakMarkerPositionTween", &Self::roundBreakMarkerPositionTween);
    f("roundBreakGarbageExpansionDuration", &Self::roundBreakGarbageExpansionDuration);
    f("roundBreakGarbageExpansionTween", &Self::roundBreakGarbageExpansionTween);
    f("animationDelay", &Self::animationDelay)("updateMarkerPositionDuration", &Self::updateMarkerPositionDuration);
    f("lineRemovePrefab", &Self::lineRemovePrefab)("hiddenRowsIndicator", &Self::hiddenRowsIndicator);
    f("hiddenRowsLabel", &Self::hiddenRowsLabel)("hiddenRowsFormat", &Self::hiddenRowsFormat);
    f("garbageFadeAnimator", &Self::garbageFadeAnimator)("scoreCompleteClip", &Self::scoreCompleteClip);
    f("garbageTimerAnimator", &Self::garbageTimerAnimator);
}

void GarbageMarkerView::Initialize(const Ref<Vexa::MatrixView>& matrix) {
    matrixView = matrix;
    monominoHeight = matrixView->GetCellWorldSize().y;
    Hide();
}

void GarbageMarkerView::Setup(int scoreGoal, float trialDuration) {
    // A delayed hide from the previous gate may still be waiting, and would make the marker vanish
    // in the new one.
    CancelTweens();
    // Half a cell below the position of the first cell, so that a height of 0 means the floor and
    // each row adds one full cell.
    initialPosition = matrixView->MapGridToWorld(0, 0) - Vector3(0, monominoHeight / 2, 0);
    Object().SetPosition(initialPosition);
    markerHeight = 0;
    isRoundStart = true;
    imageTimer->fillAmount = 1;
    previousTime = int(trialDuration);
    garbageTimerAnimator->SetBool("blink", false);
    progressBar->fillAmount = 0;
    UpdateScore(0, scoreGoal);
}

void GarbageMarkerView::Show() {
    Object().SetActive(true);
    ShowScoreLabel();
}

void GarbageMarkerView::PreTrialShow() {
    Object().SetActive(true);
    scoreLabel->Object().SetActive(false);
}

void GarbageMarkerView::ShowScoreLabel() {
    scoreLabel->Object().SetActive(true);
}

void GarbageMarkerView::HideMarker(bool useDelay) {
    CancelTweens();
    if (!useDelay)
        return Object().SetActive(false);
    // Without a clip, only animationDelay counts. With a delay of 0.2 and a clip of 1.5 seconds,
    // the marker hides after 1.7.
    const float completeDelay = scoreCompleteClip ? scoreCompleteClip->Length() : 0;
    Tween::Delay(animationDelay + completeDelay, [this] { Hide(); }).OwnedBy(*this);
}

void GarbageMarkerView::ReactToWarningTime() {
    garbageTimerAnimator->SetBool("blink", true);
}

void GarbageMarkerView::UpdateTimer(float /*time*/, float duration, float timeLeft) {
    // The timer moves in whole seconds: 12.9 and 12.1 both give 12 and start nothing new, while
    // 11.9 starts a step to 11. The exchange stores the new second in the same go.
    if (const int seconds = int(timeLeft); std::exchange(previousTime, seconds) != seconds)
        Fill(imageTimer, float(seconds) / duration, RadialTimerTweenTime, "timer");
}

void GarbageMarkerView::UpdateScore(int score, int goal) {
    scoreLabel->SetContent(Util::Format(scoreFormat, score, goal));
    // A goal of 0 counts as reached and fills the bar, which also avoids a division by zero.
    Fill(progressBar, goal > 0 ? float(score) / float(goal) : 1, updateMarkerPositionDuration, "score");
}

void GarbageMarkerView::Fill(const Ref<SpriteRenderer>& picture, float share, float duration, const char* key) {
    const auto show = [picture](float amount) { picture->fillAmount = amount; };
    // Starts from the share now shown, so a change in the middle of a tween carries on without a
    // jump. The lambda holds its own reference to the picture, because it runs after this call has
    // returned.
    Tween::Value(picture->fillAmount, share, duration, show).Keyed(*this, key);
}

void GarbageMarkerView::ReactToScoreAchieved() {
    garbageFadeAnimator->SetTrigger("Complete");
    HideMarker(/*useDelay*/ true);
}

void GarbageMarkerView::UpdateHeight(int height, int previousHeight, bool roundBreakGarbage) {
    markerHeight = height;
    isRoundBreakGarbage = roundBreakGarbage;
    // Only a fall during the gate waits, such as from 8 to 5. A rise, or any change while the
    // round is starting, asks for a move at once.
    if (height != previousHeight)
        PlaceMarker(/*useDelay*/ height < previousHeight && !isRoundStart);
}

void GarbageMarkerView::PlaceMarker(bool useDelay) {
    if (!useDelay) {
        // While a fall is waiting, nothing is started here: the move at the end of the wait reads
        // markerHeight afresh, and so includes this change.
        if (!delayTween.IsRunning() || !hasDelayStarted)
            MoveMarker();
        return;
    }
    // A further fall starts the wait over. Heights of 8, 7 and 6 in quick succession end in a move
    // to 6, because the target is worked out only when the wait is over.
    delayTween.Cancel();
    hasDelayStarted = false;
    delayTween = Tween::Progress(animationDelay, [this](float) { hasDelayStarted = true; }).OwnedBy(*this).Then([this] {
        MoveMarker();
    });
}

void GarbageMarkerView::MoveMarker() {
    const Vector3 target = initialPosition + Vector3(0, monominoHeight * float(markerHeight), 0);
    // The start of the round lasts until a move has finished. Until then, further changes of
    // height keep the timing of the first rise.
    const auto move = [&](float duration) {
        return Tween::Value(Object().Position(), target, duration, [this](Vector3 at) { Object().SetPosition(at); })
            .Keyed(*this, "move")
            .Then([this] { isRoundStart = false; });
    };
    if (isRoundStart)
        move(roundBreakMarkerTweenDuration).Along(roundBreakMarkerPositionTween);
    else if (isRoundBreakGarbage)
        move(roundBreakGarbageExpansionDuration).Along(roundBreakGarbageExpansionTween);
    else
        move(updateMarkerPositionDuration).Eased(Ease::CubicOut);
}

void GarbageMarkerView::UpdateHiddenGarbageRows(int hiddenRows, int /*previousHiddenRows*/) {
    // With no hidden rows, the label keeps its old text, which doesn't show because the indicator
    // is off.
    const int shown = VisibleRows(hiddenRows);
    hiddenRowsIndicator->SetActive(shown > 0);
    if (shown > 0)
        hiddenRowsLabel->SetContent(Util::Format(hiddenRowsFormat, shown));
}

void GarbageMarkerView::UpdateVeilSize(int height, int previousHeight) {
    const int rows = VisibleRows(height);
    // Counts down from the old size to the new: from 5 to 3, rows 5 and 4 burst, centred 4.5 and
    // 3.5 cells below the veil's origin. A marker that isn't active gives no bursts.
    for (int row = VisibleRows(previousHeight); row > rows && Object().IsActive(); --row) {
        // The burst goes under the marker's parent, so it neither moves with the line nor
        // disappears when the marker is hidden.
        const Ref<ParticleSystem> burst = Instantiate(lineRemovePrefab, Object().Parent());
        burst->Object().SetPosition(veil->Object().Position() - Vector3(0, monominoHeight * (float(row) - 0.5f), 0));
        burst->Play();
    }
    veil->size = {Engine::GridWidth, rows};
    veil->SetEnabled(rows > 0);
}

void GarbageMarkerView::CancelTweens() {
    Tween::CancelAllOf(*this);
    // The handle is cleared as well, since PlaceMarker asks it whether a fall is waiting.
    delayTween = {};
}

void GarbageMarkerView::TearDown() {
    // The callbacks of the tweens use this component, so they must be stopped before it is
    // destroyed.
    CancelTweens();
    Object().Destroy();
}

} // namespace Quarrow::Vexa::Theme
