/*
 * Passes a centre, a scale and the camera's matrix with its inverse to the material of a particle
 * system. OnStart finds the system and the object whose scale counts, the canvas or else the
 * topmost object, and hooks TellMaterial to the event before drawing.
 */
#include "ui/widgets/effects/ParticleUIScaler.h"

#include "runtime/canvas/Canvas.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/FieldList.h"

#include <glm/matrix.hpp>

namespace Quarrow::Vexa {

namespace {

const Registered<ParticleUIScaler> registeredParticleUIScaler;

Ref<SceneObject> TopOf(SceneObject& object) {
    return object.PeekParent() ? TopOf(*object.PeekParent()) : Ref(object);
}

} // namespace

void ParticleUIScaler::Fields(FieldList& f) {
    f("ignoreScale", &ParticleUIScaler::ignoreScale)("referenceCamera", &ParticleUIScaler::referenceCamera);
}

void ParticleUIScaler::OnStart() {
    particle = Object().GetComponent<ParticleSystem>();
    const Ref<Canvas> canvas = Canvas::Of(Object());
    targetTransform = canvas ? Ref(canvas->Object()) : TopOf(Object());
    // TellMaterial uses the particle system unchecked, which holds because it is hooked up only if
    // there is one.
    if (particle)
        particle->OnWillDraw.Add(this, [this](const Camera& camera) { TellMaterial(camera); });
}

void ParticleUIScaler::TellMaterial(const Camera& camera) {
    if (particle->LiveCount() == 0 || !particle->material)
        return;
    const Vector3 origin = referenceCamera ? referenceCamera->Object().Position() : Vector3();
    const Values values{Object().Position() - origin, ignoreScale ? Vector3(1) : targetTransform->Scale(),
                        camera.WorldToView()};
    // The camera's matrix is compared too, so when cameras with different views draw the system in
    // turn, each gets its own values.
    if (cached == values)
        return;
    cached = values;
    particle->material->Set("_Center", Vector4(values.center, 0));
    particle->material->Set("_Scaling", Vector4(values.scaling, 0));
    particle->material->Set("_Camera", values.worldToCamera);
    particle->material->Set("_CameraInv", glm::inverse(values.worldToCamera));
}

} // namespace Quarrow::Vexa
