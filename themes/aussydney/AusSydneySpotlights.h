// Sweeps its child objects to and fro about the view axis, each around the angle at which it was placed:
//
//     <AusSydneySpotlights spotlightSpeed=".4" spotlightRange="14"/>
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

/// The children that the object has when the component is created; later ones don't move.
class AusSydneySpotlights : public Component {
public:
    struct Spotlight {
        Ref<SceneObject> SpotlightTransform;
        Vector2 RotationRange; // the smallest and the largest angle, in degrees
        float TimeOffset;
    };

    /// Template fields: spotlightSpeed, spotlightRange, maxTimeOffset
    static void Fields(FieldList& f);

    /// Begins the sweep anew.
    void Initialize() { time = 0; }
    void UpdateSpotlights(float spotlightTime) const;

protected:
    void OnCreate() override;
    void Update() override;

private:
    float spotlightSpeed = 0;  // a sweep to and fro takes 2 pi, at the speed 1 in seconds
    float spotlightRange = 10; // how far a light turns to either side, in degrees
    float maxTimeOffset = 3;   // the lights are out of step by up to so much
    std::vector<Spotlight> operaHouseSpotlights;
    float time = 0;
};

} // namespace Quarrow::Vexa
