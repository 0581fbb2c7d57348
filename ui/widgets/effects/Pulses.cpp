/*
 * Drives two looping effects. The image pulse is a routine that rewrites the image's alpha every
 * frame until it is stopped; a duration above 0 marks the pulse as wanted, so GoOn can launch it
 * again when the component is enabled. The glow keeps no state of its own and is worked out from
 * the clock in each Update.
 */
#include "ui/widgets/effects/Pulses.h"

#include "runtime/canvas/Image.h"
#include "runtime/core/Time.h"
#include "runtime/text/Lettering.h"

#include <numbers>

namespace Quarrow::Vexa {

namespace {

const Registered<PulsingImage, GlowingText> registeredPulses;

/// Goes from 0 up to `length` and back again, as long as `way` grows.
float PingPong(double way, double length) {
    // With length 2, a way of 3 gives 2 - |3 - 2| = 1, on the way back down. The check keeps fmod
    // from dividing by 0.
    return length > 0 ? float(length - std::abs(std::fmod(std::abs(way), 2 * length) - length)) : 0;
}

} // namespace

void PulsingImage::Fields(FieldList& f) {
    f.Operation("StartPulse", &PulsingImage::StartPulse).Operation("StopPulse", &PulsingImage::StopPulse);
}

void PulsingImage::StartPulse(float pulseDuration) {
    if (pulseDuration <= 0)
        return;
    // Must come before the new duration is stored, since it resets that to 0, and GoOn starts
    // nothing while the old task runs.
    StopPulse();
    duration = pulseDuration;
    GoOn();
}

void PulsingImage::StopPulse() {
    task.Stop();
    duration = 0;
}

void PulsingImage::GoOn() {
    if (duration > 0 && !task.IsRunning() && Object().IsActive())
        task = StartRoutine(Pulse());
}

Routine PulsingImage::Pulse() {
    const Ref<Image> image = Object().GetComponent<Image>();
    const Color color = image->color;
    for (float progress = 0;; progress += Time::Delta()) {
        // Keeps the overshoot: with a duration of 1, a progress of 1.02 goes on at .02.
        if (progress > duration)
            progress = std::fmod(progress, duration);
        image->color = color.WithAlpha(std::sin(std::numbers::pi_v<float> * progress));
        co_await NextFrame();
    }
}

void GlowingText::Fields(FieldList& f) {
    f("minGlow", &GlowingText::minGlow)("maxGlow", &GlowingText::maxGlow)("speed", &GlowingText::speed);
}

void GlowingText::Update() {
    const float glow = minGlow + PingPong(Time::Now() * speed, maxGlow - minGlow);
    Object().GetComponent<Lettering>()->FontMaterial().Set("_GlowPower", glow);
}

} // namespace Quarrow::Vexa
