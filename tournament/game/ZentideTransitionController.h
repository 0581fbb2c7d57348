// Plays the break between two gates of a tournament: what has become of the gate, who leads, and the countdown to the
// next gate.
#pragma once

#include "app/time/TimelineCaller.h"
#include "engine/DravixData.h"
#include "protocol/protocol_common.h"
#include "runtime/motion/Curve.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {
class AnimationPlayer;
class Animator;
} // namespace Quarrow::Runtime

namespace Quarrow::Vexa {

class AudioManager;
class UIZentideView;
class ZentideHighlightsWidget;
namespace Theme {
class DravixThemeBehaviour;
class GarbageMarkerController;
} // namespace Theme

class ZentideTransitionController : public Component {
public:
    using LobbySocialInfo = Protocol::Common::LobbySocialInfo;

    /// What the break tells of the gate before it.
    struct Gate {
        int gateNumber; // counted from 1
        bool isLastGate, hasPenalty, willBlockOut;
        std::string city; // the player's
        int beatenPlayers, totalPlayers;
        LobbySocialInfo firstPosition;
        std::optional<LobbySocialInfo> secondPosition, thirdPosition;
    };

    /// The template may set each of the times and the moves of the camera.
    static void Fields(FieldList& f);

    void Initialize(Ref<Theme::DravixThemeBehaviour> theme, Ref<UIZentideView> view,
                    std::shared_ptr<const Engine::DravixData> rules);
    /// Prepares the break after this gate. There is none when the player is blocked out.
    void Setup(const Gate& gate);
    void Run() { timeline.Run(); }
    /// Ends the break at once.
    void Stop();
    /// Leaves what is shown, and lets nothing follow.
    void Hold() { timeline.Clear(); }
    /// The next gate begins. Whatever a stall has held up happens now.
    void Reset();

    float UITimerScrollDuration() const { return uiTimerScrollDuration; }

private:
    void OnCreate() override;
    void Update() override;

    void PrepareHighlights(const Gate& gate);
    void PrepareNextGate(const Gate& gate);
    void AddCall(float at, void (ZentideTransitionController::*call)());
    void AddSound(float at, const std::string& id, float volume);

    // The calls of the timeline
    void ShowResults();
    void ShowPrizeDraw();
    void StartHighlights();
    void CameraZoomIn();
    void StartCountdown();
    void ActivateGarbageMarker();
    void ActivatePenaltyVeil();
    void RoundBreakComplete();

    // Seconds since the start of the break
    float startBreakTime = 0, startPrizeDrawToastTime = 0.8333333f, startHightlightsTime = 1, cameraZoomInTime = 6,
          startCountdownTime = 7, activateGarbageMarkerTime = 8.05f, activatePenaltyVeilTime = 9,
          roundBreakCompleteTime = 11.166667f;
    float resultsSFXTime = 0.33333334f, highlightsSFXTime = 3.3333333f, countdownReadySFXTime = 9.5f,
          countdownSetSFXTime = 10.55f, countdownGoSFXTime = 12.433333f;

    float uiFadeOutDuration = 0.6666667f, uiFadeInDuration = 1, uiTimerScrollDuration = 2;
    /// After the last gate, the break ends this long after the highlights would have begun.
    float endRoundOffset = 0.2f;
    float startCameraDuration = 0.6666667f, zoomOutTarget = 22, panDownOffset = -8, endCameraDuration = 1.3333334f;
    Curve zoomOutCurve, panDownCurve, zoomInCurve, panUpCurve;

    Ref<AnimationPlayer> roundSuccess, roundFail, roundCountdown;
    Ref<Animator> roundHighlights;
    Ref<ZentideHighlightsWidget> highlightsWidget;
    Ref<SceneObject> successObject, failObject, highlightObject, countdownObject;

    Ref<Theme::DravixThemeBehaviour> themeBehaviour;
    std::shared_ptr<Theme::GarbageMarkerController> garbageMarkerController; // may be null
    Ref<UIZentideView> zentideView;
    std::shared_ptr<const Engine::DravixData> dravixData;
    Ref<AudioManager> audioManager;

    TimelineCaller timeline;
    int previousGateNumber = 0;
    bool hasPenalty = false;
    Engine::TrialGateData upcomingGate;
};

} // namespace Quarrow::Vexa
