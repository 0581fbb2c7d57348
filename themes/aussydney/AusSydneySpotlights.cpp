/*
 * Swings lights by a sine of a shared clock. OnCreate records the range and a random offset of
 * each child, and Update advances the clock and sets the angles from it afresh, so that no error
 * adds up.
 */
#include "themes/aussydney/AusSydneySpotlights.h"

#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<AusSydneySpotlights> registeredAusSydneySpotlights;

void AusSydneySpotlights::Fields(FieldList& f) {
    using Self = AusSydneySpotlights;
    f("spotlightSpeed", &Self::spotlightSpeed)("spotlightRange", &Self::spotlightRange);
    f("maxTimeOffset", &Self::maxTimeOffset);
}

void AusSydneySpotlights::OnCreate() {
    for (const Ref<SceneObject>& light : Object().Children()) {
        const float angle = ToDegrees(light->Rotation()).z;
        // A light placed at 20 degrees with a spotlightRange of 14 swings between 6 and 34.
        operaHouseSpotlights.push_back({.SpotlightTransform = light,
                                        .RotationRange = {angle - spotlightRange, angle + spotlightRange},
                                        .TimeOffset = Random::Range(0.0f, maxTimeOffset)});
    }
}

void AusSydneySpotlights::Update() {
    // The speed scales the clock: at 0.4 a full sweep takes 2 pi / 0.4, about 15.7 seconds.
    time += Time::Delta() * spotlightSpeed;
    UpdateSpotlights(time);
}

void AusSydneySpotlights::UpdateSpotlights(float spotlightTime) const {
    for (const auto& [light, range, offset] : operaHouseSpotlights) {
        // Maps the sine from -1..1 to 0..1; a sine of 0 gives 0.5, the angle at which the light
        // was placed.
        const float share = std::sin(offset + spotlightTime) * 0.5f + 0.5f;
        light->SetRotation(FromDegrees({0, 0, std::lerp(range.x, range.y, share)}));
    }
}

} // namespace Quarrow::Vexa
