/*
 * Plays the break between two gates as a list of timed calls. Setup empties the timeline and fills
 * it for the gate just finished, Run starts it, and Update moves it on each frame until the popups
 * are hidden again. Calls that fire later read what Setup has stored in the members, such as
 * hasPenalty and upcomingGate. Initialize has to come first, as it supplies the theme, the view,
 * the rules and the sounds.
 */
#include "tournament/game/ZentideTransitionController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "runtime/core/Time.h"
#include "runtime/motion/AnimationPlayer.h"
#include "runtime/motion/Animator.h"
#include "themes/framework/GarbageMarkerController.h"
#include "tournament/game/CameraRetreat.h"
#include "tournament/game/PrizeToasts.h"
#include "tournament/game/UIZentideView.h"
#include "tournament/game/ZentideHighlightsWidget.h"
#include "ui/playing/GameplayUIEffects.h"

namespace Quarrow::Vexa {

namespace {
const Registered<ZentideTransitionController> registeredZentideTransitionController;

constexpr float countdownVolume = 0.2f;
} // namespace

void ZentideTransitionController::Fields(FieldList& f) {
    using Self = ZentideTransitionController;
    f("startBreakTime", &Self::startBreakTime)("startPrizeDrawToastTime", &Self::startPrizeDrawToastTime);
    f("startHightlightsTime", &Self::startHightlightsTime)("cameraZoomInTime", &Self::cameraZoomInTime);
    f("startCountdownTime", &Self::startCountdownTime);
    f("activateGarbageMarkerTime", &Self::activateGarbageMarkerTime);
    f("activatePenaltyVeilTime", &Self::activatePenaltyVeilTime);
    f("roundBreakCompleteTime", &Self::roundBreakCompleteTime)("resultsSFXTime", &Self::resultsSFXTime);
    f("highlightsSFXTime", &Self::highlightsSFXTime)("countdownReadySFXTime", &Self::countdownReadySFXTime);
    f("countdownSetSFXTime", &Self::countdownSetSFXTime)("countdownGoSFXTime", &Self::countdownGoSFXTime);
    f("uiFadeOutDuration", &Self::uiFadeOutDuration)("uiFadeInDuration", &Self::uiFadeInDuration);
    f("endRoundOffset", &Self::endRoundOffset)("uiTimerScrollDuration", &Self::uiTimerScrollDuration);
    f("startCameraDuration", &Self::startCameraDuration)("zoomOutTarget", &Self::zoomOutTarget);
    f("zoomOutCurve", &Self::zoomOutCurve)("panDownOffset", &Self::panDownOffset);
    f("panDownCurve", &Self::panDownCurve)("endCameraDuration", &Self::endCameraDuration);
    f("zoomInCurve", &Self::zoomInCurve)("panUpCurve", &Self::panUpCurve);
    f("roundSuccess", &Self::roundSuccess)("roundFail", &Self::roundFail)("roundCountdown", &Self::roundCountdown);
    f("roundHighlights", &Self::roundHighlights)("highlightsWidget", &Self::highlightsWidget);
}

void ZentideTransitionController::OnCreate() {
    successObject = roundSuccess->Object();
    failObject = roundFail->Object();
    highlightObject = roundHighlights->Object();
    countdownObject = roundCountdown->Object();
    // The highlights are missing from this list; they are hidden when Initialize calls Stop.
    for (const Ref<SceneObject>& popup : {successObject, failObject, countdownObject})
        popup->SetActive(false);
}

void ZentideTransitionController::Initialize(Ref<Theme::DravixThemeBehaviour> theme, Ref<UIZentideView> view,
                                             std::shared_ptr<const Engine::DravixData> rules) {
    themeBehaviour = theme;
    zentideView = view;
    dravixData = std::move(rules);
    audioManager = App().Audio();
    Stop();
}

// The timeline

void ZentideTransitionController::Update() {
    if (themeBehaviour)                         // it goes with the game, and the screen a moment later
        timeline.Update(Time::UnscaledDelta()); // the engine makes up for a stall, too
}

void ZentideTransitionController::Stop() {
    // Cleared before the popups are hidden, so that no waiting call can show one of them again.
    timeline.Clear();
    RoundBreakComplete();
}

// Moves the timeline forward to the full length of the transition, which makes the overdue calls
// fire. With a transition of 12 seconds and the timeline at 10.5, it advances by 1.5; if it is
// already past 12, max keeps the step at 0 and time never runs backwards.
void ZentideTransitionController::Reset() {
    if (timeline.IsRunning())
        timeline.Update(
            std::max(0.0f, dravixData->ToSeconds(dravixData->trials->transitionDuration) - timeline.Time()));
}

void ZentideTransitionController::AddCall(float at, void (ZentideTransitionController::*call)()) {
    timeline.AddCall(at, [this, call](float) { (this->*call)(); });
}

void ZentideTransitionController::AddSound(float at, const std::string& id, float volume) {
    // The id is captured by value, because the string behind the reference may be gone when the
    // sound is due.
    timeline.AddCall(at, [this, id, volume](float) { audioManager->PlaySound(id, volume); });
}

void ZentideTransitionController::Setup(const Gate& gate) {
    // Emptied even for a blockout, so a later Run finds nothing left from the break before.
    timeline.Clear();
    timeline.Reset();
    if (gate.willBlockOut)
        return;
    // Kept in a member because ShowResults runs when the gate passed here may no longer exist.
    hasPenalty = gate.hasPenalty;
    const AudioManagerConstants& sounds = audioManager->Constants();
    AddCall(startBreakTime, &ZentideTransitionController::ShowResults);
    AddSound(resultsSFXTime, hasPenalty ? sounds.zentideTrialCompleteFail : sounds.zentideTrialCompleteSuccess, 1);
    // After the last gate only the result is shown, as there is no next gate to count down to.
    // With the default times the popups vanish at 1 + 0.2 = 1.2 seconds.
    if (gate.isLastGate)
        return AddCall(startHightlightsTime + endRoundOffset, &ZentideTransitionController::RoundBreakComplete);
    AddCall(startPrizeDrawToastTime, &ZentideTransitionController::ShowPrizeDraw);
    AddCall(cameraZoomInTime, &ZentideTransitionController::ShowPrizeDraw); // if the server has awarded it later
    PrepareHighlights(gate);
    PrepareNextGate(gate);
}

void ZentideTransitionController::PrepareHighlights(const Gate& gate) {
    // The object is made active while the break is being prepared, but its animation waits for the
    // "Start" trigger in StartHighlights.
    highlightObject->SetActive(true);
    highlightsWidget->Setup(gate.city, gate.beatenPlayers, gate.totalPlayers, gate.firstPosition, gate.secondPosition,
                            gate.thirdPosition);
    // Tells the animator how many places to show, looking from the third place down: a second
    // player without a third gives 2, and the leader alone gives 1.
    roundHighlights->SetInt("Players", gate.thirdPosition ? 3 : gate.secondPosition ? 2 : 1);
    AddCall(startHightlightsTime, &ZentideTransitionController::StartHighlights);
    AddCall(cameraZoomInTime, &ZentideTransitionController::CameraZoomIn);
    AddSound(highlightsSFXTime, audioManager->Constants().zentideRoundBreakHighlight, 1);
}

void ZentideTransitionController::PrepareNextGate(const Gate& gate) {
    previousGateNumber = gate.gateNumber;
    // The finished gate's number is the index of the next one: after gate 3, index 3 holds gate 4.
    // Setup has returned before this for the last gate, whose number would lie past the end and
    // make at() throw.
    upcomingGate = dravixData->trials->trialGateDatas.at(std::size_t(gate.gateNumber)); // numbers count from 1
    // Fetched anew for each break and possibly null, so both calls that use it test it.
    garbageMarkerController = themeBehaviour->GarbageMarker();
    AddCall(startCountdownTime, &ZentideTransitionController::StartCountdown);
    AddCall(activateGarbageMarkerTime, &ZentideTransitionController::ActivateGarbageMarker);
    AddCall(activatePenaltyVeilTime, &ZentideTransitionController::ActivatePenaltyVeil);
    const AudioManagerConstants& sounds = audioManager->Constants();
    AddSound(countdownReadySFXTime, sounds.zentideRoundBreakCountdownReady, countdownVolume);
    AddSound(countdownSetSFXTime, sounds.zentideRoundBreakCountdownSet, countdownVolume);
    AddSound(countdownGoSFXTime, sounds.zentideRoundBreakCountdownGo, countdownVolume);
    // Hides the popups without clearing the timeline. With the default times this happens at 11.17
    // seconds, and the last countdown sound still follows at 12.43.
    AddCall(roundBreakCompleteTime, &ZentideTransitionController::RoundBreakComplete);
}

// What happens at these times

void ZentideTransitionController::ShowResults() {
    // The alerts are switched off before the result appears. The popup and its animation are
    // picked by the same flag, so they must stay a pair.
    zentideView->VisualEffects()->ToggleAlerts(false);
    (hasPenalty ? failObject : successObject)->SetActive(true);
    (hasPenalty ? roundFail : roundSuccess)->Play();
}

void ZentideTransitionController::ShowPrizeDraw() {
    zentideView->PrizeToasts()->ShowHeldBack();
}

void ZentideTransitionController::StartHighlights() {
    CameraRetreat{startCameraDuration, zoomOutTarget, zoomOutCurve, panDownOffset, panDownCurve}.Start(*themeBehaviour);
    // Fades the interface out for the highlights; StartCountdown brings it back through
    // EndRoundBreak.
    zentideView->StartRoundBreak(uiFadeOutDuration, {});
    roundHighlights->SetTrigger("Start");
}

void ZentideTransitionController::CameraZoomIn() {
    themeBehaviour->FinishTransitionHighlights(endCameraDuration, zoomInCurve, panUpCurve);
}

void ZentideTransitionController::StartCountdown() {
    // The view gets the duration divided by stepGranulation, so 1800 with a granulation of 60
    // becomes 30. The garbage marker gets the same duration undivided.
    zentideView->SetupUpcomingTrial(previousGateNumber + 1, int(dravixData->trials->trialGateDatas.size()),
                                    float(upcomingGate.duration / dravixData->stepGranulation));
    zentideView->EndRoundBreak(uiFadeInDuration);
    countdownObject->SetActive(true);
    roundCountdown->Play();
}

void ZentideTransitionController::ActivateGarbageMarker() {
    if (garbageMarkerController)
        garbageMarkerController->SetupUpcomingTrial(upcomingGate.duration, upcomingGate.penaltyType,
                                                    upcomingGate.scoreGoal);
    // Outside the test on purpose: the level label changes for themes without a garbage marker,
    // too.
    themeBehaviour->ChangeLevelLabel(upcomingGate.level);
}

void ZentideTransitionController::ActivatePenaltyVeil() {
    if (garbageMarkerController)
        garbageMarkerController->SetupPenalty(upcomingGate.penaltyAmount);
}

// Serves as the timeline's last step and as part of Stop. It touches the popups alone and leaves
// the camera and the faded interface as they are.
void ZentideTransitionController::RoundBreakComplete() {
    for (const Ref<SceneObject>& popup : {successObject, failObject, highlightObject, countdownObject})
        popup->SetActive(false);
}

} // namespace Quarrow::Vexa
