/*
 * Makes particle systems controllable by name: Fields registers the operations, and each one
 * passes its argument on to a system. ParticleEmit uses the two systems set in its template, while
 * the other components use the one on their own object. ChildParticleColor has no operation and
 * acts once, at its start.
 */
#include "themes/effects/ParticleControls.h"

#include "app/util/MethodExtensions.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

namespace {

const Registered<ParticleEmit> registeredParticleEmit;
const Registered<ParticleSetColor> registeredParticleSetColor;
const Registered<ParticleSystemControl> registeredParticleSystemControl;
const Registered<ScaleParticle> registeredScaleParticle;
const Registered<ChildParticleColor> registeredChildParticleColor;

// The result is dereferenced unchecked, so the object must have a ParticleSystem.
ParticleSystem& SystemBeside(const Component& component) {
    return *component.Object().GetComponent<ParticleSystem>();
}

} // namespace

void ParticleEmit::Fields(FieldList& f) {
    f("systemA", &ParticleEmit::systemA)("a", &ParticleEmit::a);
    f("systemB", &ParticleEmit::systemB)("b", &ParticleEmit::b);
    f.Operation("EmitA", &ParticleEmit::EmitA).Operation("EmitB", &ParticleEmit::EmitB);
}

void ParticleEmit::EmitA(float n) {
    // Only an exact 0 selects the default. 12.9 emits 12, and 0.5 is cut to 0 and emits none.
    systemA->Emit(n == 0 ? a : int(n));
}

void ParticleEmit::EmitB(float n) {
    systemB->Emit(n == 0 ? b : int(n));
}

void ParticleSetColor::Fields(FieldList& f) {
    f.Operation("SetColor", &ParticleSetColor::SetColor);
}

void ParticleSetColor::SetColor(Color color) {
    SystemBeside(*this).SetStartColor(color);
}

void ParticleSystemControl::Fields(FieldList& f) {
    f.Operation("EnableEmission", &ParticleSystemControl::EnableEmission);
}

void ParticleSystemControl::EnableEmission(bool enable) {
    // The qualification is needed because the method hides the free function of the same name.
    Vexa::EnableEmission(SystemBeside(*this), enable);
}

void ScaleParticle::Fields(FieldList& f) {
    f.Operation("SetParticleScale", &ScaleParticle::SetParticleScale);
}

void ScaleParticle::SetParticleScale(float scale) {
    Range& size = SystemBeside(*this).size;
    // Only the maximum counts, so a range loses its spread: 2 to 4 at scale 1.25 becomes 5, and
    // the same call again makes it 6.25.
    size = size.Max() * scale;
}

void ChildParticleColor::OnStart() {
    const Ref<SceneObject> above = Object().Parent();
    // The search begins at the parent object so that it can't find this object's own system. At
    // the root there is no parent, and the colour stays.
    const Ref<ParticleSystem> parent = above ? above->GetComponentInParents<ParticleSystem>() : nullptr;
    if (ParticleSystem& own = SystemBeside(*this); parent)
        own.SetStartColor(HueShift(own.StartColor(), parent->StartColor()));
}

} // namespace Quarrow::Vexa
