// The marker of a tournament's pending garbage: a line at the height that the stack would reach, a veil over the rows
// that it would take, and what goes with the line. Themes may start from themes/shared/marker/Marker.xml.
//
// The template's origin is on the line, in the middle of the first column. The veil hangs down from the line.
#pragma once

#include "app/Names.h"
#include "runtime/motion/Curve.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class AnimationClip;
class Animator;
class ParticleSystem;
class SpriteRenderer;
class WorldText;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {
class MatrixView;
}

namespace Quarrow::Vexa::Theme {

/// Heights and sizes count rows, times are in seconds.
class GarbageMarkerView : public Component {
public:
    /// Template fields: those below that aren't state
    static void Fields(FieldList& f);

    /// Must be called first. Hides the marker.
    void Initialize(const Ref<MatrixView>& matrix);
    /// Puts the marker on the floor, and sets it up for a new gate.
    virtual void Setup(int scoreGoal, float trialDuration);
    void Show();
    /// Shows the marker without its score.
    void PreTrialShow();
    void ShowScoreLabel();
    void Hide() { HideMarker(false); }
    /// With the delay, the marker stays until its celebration is over.
    void HideMarker(bool useDelay);

    virtual void ReactToWarningTime();
    virtual void UpdateTimer(float time, float duration, float timeLeft);
    void UpdateScore(int score, int goal);
    void ReactToScoreAchieved();
    /// Every row by which the veil shrinks bursts.
    virtual void UpdateVeilSize(int height, int previousHeight);
    virtual void UpdateHiddenGarbageRows(int hiddenRows, int previousHiddenRows);
    virtual void UpdateHeight(int height, int previousHeight, bool roundBreakGarbage);

    void CancelTweens();
    /// Destroys the marker.
    void TearDown();

private:
    static constexpr float RadialTimerTweenTime = 0.25f;

    void PlaceMarker(bool useDelay);
    void MoveMarker();
    /// Each value has one tween at a time.
    void Fill(const Ref<SpriteRenderer>& picture, float share, float duration, const char* key);

    Ref<SpriteRenderer> veil, imageTimer, progressBar; // the latter two show a part of themselves
    Ref<WorldText> scoreLabel;
    std::string scoreFormat = "{0}/{1}"; // the score, the goal
    // The line rises as a gate starts, rises again as its garbage is announced, and moves during the gate.
    float roundBreakMarkerTweenDuration = 0.51666665f;
    Curve roundBreakMarkerPositionTween;
    float roundBreakGarbageExpansionDuration = 0.95f;
    Curve roundBreakGarbageExpansionTween;
    float updateMarkerPositionDuration = 0.5f;
    float animationDelay = 0.2f;          // before the line falls
    Ref<ParticleSystem> lineRemovePrefab; // for a row that the veil loses; starts below the veil's object
    Ref<SceneObject> hiddenRowsIndicator; // shown while garbage would push rows out of sight
    Ref<WorldText> hiddenRowsLabel;       // their number
    std::string hiddenRowsFormat = "+{0}";
    Ref<Animator> garbageFadeAnimator;                      // gets the trigger "Complete" when the goal is reached
    std::shared_ptr<const AnimationClip> scoreCompleteClip; // what the trigger plays
    Ref<Animator> garbageTimerAnimator;                     // has the bool "blink" while time runs short

    Ref<Vexa::MatrixView> matrixView;
    Vector3 initialPosition;
    float monominoHeight = 1;
    int markerHeight = 0;
    int previousTime = 0; // the whole seconds that the timer shows
    bool isRoundStart = false, isRoundBreakGarbage = false;
    Tween delayTween;
    bool hasDelayStarted = false;
};

} // namespace Quarrow::Vexa::Theme
