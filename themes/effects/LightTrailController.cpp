/*
 * Runs two groups of lights through their animators. OnCreate finds the parts of each light, which
 * the other methods use unchecked. BurstStart fires a random choice of burst lights, speeds up the
 * idle ones and starts a timer, and BurstEnd undoes this. The flag playingBurst keeps bursts from
 * overlapping.
 */
#include "themes/effects/LightTrailController.h"

#include "runtime/core/Random.h"
#include "runtime/scene/AtEnd.h"

namespace Quarrow::Vexa::Theme {

namespace {

const Registered<LightTrailController> registeredLightTrailController;

constexpr std::string_view fireTrigger = "Fire", pathParameter = "Path";

void FindParts(LightTrail& light) {
    light.Trail = light.Head->Object().GetComponentInChildren<TrailRenderer>();
    light.Contoller = light.Head->Object().GetComponent<Animator>();
}

} // namespace

void LightTrail::Fields(FieldList& f) {
    f("Head", &LightTrail::Head);
}

void LightTrailController::Fields(FieldList& f) {
    using C = LightTrailController;
    f("defaultSpeed", &C::defaultSpeed)("dravixSpeed", &C::dravixSpeed)("burstDuration", &C::burstDuration);
    f("BurstTrails", &C::BurstTrails)("IdleTrails", &C::IdleTrails);
}

void LightTrailController::OnCreate() {
    int path = 0;
    for (LightTrail& light : BurstTrails) {
        FindParts(light);
        // Paths count from 1 in the order of the list. The path is set before the trigger so that
        // the first run already has it.
        light.Contoller->SetInt(pathParameter, ++path);
        light.Contoller->speed = dravixSpeed;
        light.Contoller->SetTrigger(fireTrigger);
    }
    for (LightTrail& light : IdleTrails)
        FindParts(light);
}

void LightTrailController::ChangeTrailColor(Color tint) {
    for (const LightTrail& light : BurstTrails)
        TintTrail(light, tint);
    for (const LightTrail& light : IdleTrails)
        TintTrail(light, tint);
}

void LightTrailController::TintTrail(const LightTrail& trail, Color tint) {
    trail.Head->color = tint;
    // The trail starts at half of the head's tint and goes to black.
    trail.Trail->SetColors(tint * Color{0.5f, 0.5f, 0.5f, 0.5f}, Color::Black());
}

void LightTrailController::BurstStart(int rows) {
    // The exchange sets the flag and returns its old value, so a second call leaves the running
    // burst and its timer alone.
    if (std::exchange(playingBurst, true))
        return;
    // 4 rows ask for 8 lights. A shorter BurstTrails gives all that it has.
    ChooseLights(2 * rows);
    for (const LightTrail& light : nowPlaying)
        light.Contoller->SetTrigger(fireTrigger);
    SetIdleSpeed(dravixSpeed);
    StartRoutine(BurstTimer(burstDuration));
}

Routine LightTrailController::BurstTimer(float delay) {
    // This has to exist before the wait, since nothing after the wait calls BurstEnd directly.
    const AtEnd end(*this, [this] { BurstEnd(); });
    co_await Seconds(delay);
}

void LightTrailController::BurstEnd() {
    SetIdleSpeed(defaultSpeed);
    // ChooseLights appends to this list, so without the clear the next burst would fire these
    // lights again.
    nowPlaying.clear();
    playingBurst = false;
}

void LightTrailController::ChooseLights(int count) {
    // Erasing each choice from a copy keeps a light from being chosen twice and leaves BurstTrails
    // whole.
    std::vector<LightTrail> candidates = BurstTrails;
    for (; count > 0 && !candidates.empty(); --count) {
        const auto chosen = candidates.begin() + Random::Range(0, int(candidates.size()));
        nowPlaying.push_back(*chosen);
        candidates.erase(chosen);
    }
}

void LightTrailController::SetIdleSpeed(float speed) {
    for (const LightTrail& light : IdleTrails)
        light.Contoller->speed = speed;
}

} // namespace Quarrow::Vexa::Theme
