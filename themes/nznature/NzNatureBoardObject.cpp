/*
 * Ties the theme's animators and leaf particles to two board events, and then lets the base class
 * initialize.
 */
#include "themes/nznature/NzNatureBoardObject.h"

#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<NzNatureBoardObject> registeredNzNatureBoardObject;

void NzNatureBoardObject::Fields(FieldList& f) {
    using Self = NzNatureBoardObject;
    RecipeBoardObject::Fields(f);
    f("kiwis", &Self::kiwis)("leaves", &Self::leaves)("trees", &Self::trees);
}

void NzNatureBoardObject::Initialize() {
    AddReaction({.on = {BoardEvent::FourRows}, .animators = kiwis, .trigger = "Dravix"});
    // One reaction holds both the leaves and the trees, so that they begin together and a wait
    // added here would delay both.
    AddReaction({.on = {BoardEvent::LevelUp}, .play = {leaves}, .animators = {trees}, .trigger = "LevelUp"});
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
