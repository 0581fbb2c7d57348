// Tells a particle shader where the canvas is, so that its effect moves and grows with the interface:
//
//     vec3 _Center       the position of the particle system
//     vec3 _Scaling      the scale of the canvas, as the length of a canvas unit in the world
//     mat4 _Camera       turns a position in the world into one that counts from the camera
//     mat4 _CameraInv    turns it back
//
// The system and the component stand on one object: <ParticleSystem material="lantern" .../> <ParticleUIScaler/>
#pragma once

#include "app/Names.h"
#include "runtime/drawing/Camera.h"

namespace Quarrow::Runtime {
class ParticleSystem;
}

namespace Quarrow::Vexa {

/// The values go to the material that the particle system shares with others, so the last one that is drawn decides.
class ParticleUIScaler : public Component {
public:
    /// Whether the scale is always 1.
    bool ignoreScale = false;
    /// If this is set, the centre counts from this camera's position.
    Ref<Camera> referenceCamera;

    static void Fields(FieldList& f);

protected:
    void OnStart() override;

private:
    struct Values {
        Vector3 center, scaling;
        Matrix4 worldToCamera;
        bool operator==(const Values&) const = default;
    };

    void TellMaterial(const Camera& camera);

    Ref<ParticleSystem> particle;
    Ref<SceneObject> targetTransform;
    std::optional<Values> cached;
};

} // namespace Quarrow::Vexa
