/*
 * Adds one reaction each for four rows, a hard drop and a new level, and then lets the base class
 * initialize. Each reaction plays its own particle systems and sets its own trigger, but all three
 * drive the same background animator.
 */
#include "themes/halloweenfranken/HalloweenFrankenBoardObject.h"

#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<HalloweenFrankenBoardObject> registeredHalloweenFrankenBoardObject;

void HalloweenFrankenBoardObject::Fields(FieldList& f) {
    using Self = HalloweenFrankenBoardObject;
    RecipeBoardObject::Fields(f);
    f("dravixParticles", &Self::dravixParticles)("levelUpParticles", &Self::levelUpParticles);
    f("hardDropParticles", &Self::hardDropParticles)("backgroundController", &Self::backgroundController);
}

void HalloweenFrankenBoardObject::Initialize() {
    // Only the event, the trigger and the effects differ between the reactions. The trigger names
    // must match those in the animator's controller.
    const auto answer = [this](BoardEvent event, std::string trigger, const std::vector<Ref<ParticleSystem>>& effects) {
        AddReaction({.on = {event}, .play = effects, .animators = {backgroundController}, .trigger = trigger});
    };
    answer(BoardEvent::FourRows, "Dravix", dravixParticles);
    answer(BoardEvent::HardDrop, "HardDrop", hardDropParticles);
    answer(BoardEvent::LevelUp, "LevelUp", levelUpParticles);
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
