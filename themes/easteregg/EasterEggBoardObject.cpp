/*
 * Ties the animals, the basket and the leaves to events of the board by adding reactions, each of
 * which names its events, its animators and their trigger. They are added before the base is
 * initialized, and read the template fields, which must be filled by then.
 */
#include "themes/easteregg/EasterEggBoardObject.h"

#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<EasterEggBoardObject> registeredEasterEggBoardObject;

void EasterEggBoardObject::Fields(FieldList& f) {
    using Self = EasterEggBoardObject;
    RecipeBoardObject::Fields(f);
    f("backgroundChicks", &Self::backgroundChicks)("backgroundBunnies", &Self::backgroundBunnies);
    f("foregroundAnimals", &Self::foregroundAnimals)("backgroundBirds", &Self::backgroundBirds);
    f("basket", &Self::basket)("leaves", &Self::leaves);
}

void EasterEggBoardObject::Initialize() {
    AddReaction({.on = {BoardEvent::FourRows}, .play = {leaves}, .animators = {backgroundChicks}, .trigger = "Dravix"});
    AddReaction({.on = {BoardEvent::HardDrop}, .animators = {basket}, .trigger = "HardDrop"});
    AddReaction(
        {.on = {BoardEvent::LevelUp}, .animators = {foregroundAnimals, backgroundBunnies}, .trigger = "LevelUp"});
    // Apart from the reaction above, because the birds are already a list, while the other
    // animators are single references.
    AddReaction({.on = {BoardEvent::LevelUp}, .animators = backgroundBirds, .trigger = "LevelUp"});
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
