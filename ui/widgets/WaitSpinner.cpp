/*
 * Collects wait requests and shows a fading overlay once one of them has outlasted its delay.
 * Update looks for such a request and either starts the overlay or refreshes its text, and
 * finishing the last request starts the fade-out. Since isSpinning stays true until the fade-out
 * ends, fadeIn tells which way the overlay is going. EndFade sets the final state, whether a fade
 * ran to its end or was cut short.
 */
#include "ui/widgets/WaitSpinner.h"

#include "app/log/L.h"
#include "runtime/canvas/CanvasGroup.h"
#include "runtime/core/Time.h"
#include "runtime/motion/Ease.h"

namespace Quarrow::Vexa {

namespace {

const Registered<WaitSpinner> registeredWaitSpinner;

constexpr double fadeSeconds = 0.4;

} // namespace

bool WaitSpinner::Request::HasElapsedDelay() const {
    return delay <= Time::RealNow() - timeCreated;
}

void WaitSpinner::Fields(FieldList& f) {
    f("spinnerImage", &WaitSpinner::spinnerImage)("scrimImage", &WaitSpinner::scrimImage);
    f("contentContainer", &WaitSpinner::contentContainer)("infoText", &WaitSpinner::infoText);
    f.Operation("OnButtonPressed", &WaitSpinner::OnButtonPressed);
}

WaitSpinner::RequestHandle WaitSpinner::RequestSpinner(float afterDelay, std::string text) {
    return activeRequests.emplace_back(std::make_shared<Request>(afterDelay, Time::RealNow(), std::move(text)));
}

WaitSpinner::RequestHandle WaitSpinner::RequestSpinner(float afterDelay, std::string text, float scrimAlphaOverride,
                                                       float spinnerAlphaOverride) {
    // The overrides belong to the overlay, not to the request. They replace those of earlier
    // requests and take effect at the next SetOpacity.
    scrimAlpha = scrimAlphaOverride;
    spinnerAlpha = spinnerAlphaOverride;
    return RequestSpinner(afterDelay, std::move(text));
}

void WaitSpinner::FinishRequest(const RequestHandle& request) {
    // Handles are compared as pointers, so only this very request is removed. A second call, or
    // one after ClearAll, erases nothing and therefore starts no fade.
    if (std::erase(activeRequests, request) > 0 && activeRequests.empty())
        StopSpinning();
}

void WaitSpinner::ClearAll() {
    activeRequests.clear();
    L::Class("WaitSpinner StopSpinning");
    StopSpinning();
}

void WaitSpinner::OnButtonPressed() {
    if (activeRequests.empty())
        StopSpinning();
}

bool WaitSpinner::IsFading() const {
    return std::ranges::any_of(fades, &RoutineHandle::IsRunning);
}

Routine WaitSpinner::WaitForSpinnerAppear() {
    if (activeRequests.empty())
        co_return;
    // The first loop waits for a delay to pass and Update to start the overlay, the second for the
    // fade to end.
    while (!isSpinning && !activeRequests.empty())
        co_await NextFrame();
    while (IsFading())
        co_await NextFrame();
}

// On an inactive object, StartFade only records the direction. The final state is applied here,
// when the object is active again.
void WaitSpinner::OnEnable() {
    // No fade runs on an inactive object.
    if (isSpinning && !IsFading())
        EndFade();
}

void WaitSpinner::Update() {
    // The list has the oldest first, so the search runs backwards. If A is made at 0 s with a
    // delay of 2 and B at 1 s with a delay of 5, A's text is chosen from 2 s and B's from 6 s.
    const auto due =
        std::find_if(activeRequests.rbegin(), activeRequests.rend(), std::mem_fn(&Request::HasElapsedDelay));
    if (due == activeRequests.rend())
        return;
    // This is still true during a fade-out, so a request that falls due then gets a new fade-in
    // only after the old overlay is gone.
    if (isSpinning)
        UpdateInfoText((*due)->text);
    else
        StartSpinning((*due)->text);
}

void WaitSpinner::StartSpinning(const std::string& text) {
    SetInteractable(true);
    isSpinning = true;
    StartFade(true);
    // Without the reset, a text from the previous showing could hold back the new one for up to
    // four seconds.
    lastTextUpdateTime.reset();
    UpdateInfoText(text);
}

// If the overlay never appeared, fadeIn is already false and StartFade returns at once.
void WaitSpinner::StopSpinning() {
    StartFade(false);
}

void WaitSpinner::UpdateInfoText(const std::string& text) {
    const double now = Time::RealNow();
    if (lastTextUpdateTime && now - *lastTextUpdateTime < kSpinnerTextSwitchSeconds)
        return;
    infoText->SetContent(text);
    lastTextUpdateTime = now;
}

void WaitSpinner::StartFade(bool in) {
    if (std::exchange(fadeIn, in) == in || !Object().IsActive())
        return;
    std::erase_if(fades, [](const RoutineHandle& fade) { return !fade.IsRunning(); });
    fades.push_back(StartRoutine(Fade()));
}

Routine WaitSpinner::Fade() {
    const double start = Time::RealNow();
    for (double elapsed = 0; elapsed <= fadeSeconds; elapsed = Time::RealNow() - start) {
        // Halfway, at 0.2 s, the quadratic ease gives 0.25, so the opacity share is 0.25 when
        // fading in and 0.75 when fading out. The direction is read anew in each frame.
        const float share = Easing(Ease::QuadIn)(float(elapsed / fadeSeconds));
        SetOpacity(fadeIn ? share : 1 - share);
        co_await NextFrame();
    }
    // The last frame rarely falls exactly on the end of the fade, so the exact final opacity is
    // set here.
    EndFade();
}

void WaitSpinner::EndFade() {
    SetOpacity(fadeIn ? 1 : 0);
    if (fadeIn)
        return;
    isSpinning = false;
    SetInteractable(false);
    // The defaults return only now, because the fade-out still has to start from the overridden
    // opacities.
    scrimAlpha = scrimAlphaDefault;
    spinnerAlpha = spinnerAlphaDefault;
}

void WaitSpinner::SetOpacity(float share) {
    scrimImage->SetAlpha(share * scrimAlpha);
    Object().GetComponentInChildren<CanvasGroup>(Inactive::Include)->alpha = share * spinnerAlpha;
}

} // namespace Quarrow::Vexa
