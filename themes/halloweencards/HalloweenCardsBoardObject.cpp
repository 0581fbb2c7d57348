/*
 * Turns the template's fields into reactions that the base board class holds: a tint at the start
 * and at each new level, a shine at each new level, and an animator trigger for four rows. They
 * are built in Initialize, as the constructor would find the fields still empty.
 */
#include "themes/halloweencards/HalloweenCardsBoardObject.h"

#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa::Theme {

const Registered<HalloweenCardsBoardObject> registeredHalloweenCardsBoardObject;

void HalloweenCardsBoardObject::Fields(FieldList& f) {
    using Self = HalloweenCardsBoardObject;
    RecipeBoardObject::Fields(f);
    f("background", &Self::background)("backgroundTintColors", &Self::backgroundTintColors);
    f("boardController", &Self::boardController)("boardCard", &Self::boardCard)("shineCurve", &Self::shineCurve);
}

void HalloweenCardsBoardObject::Initialize() {
    ValueRun shine;
    shine.curve = shineCurve;
    // After a shine the number goes back to the curve's first value, even if the curve ends on
    // another.
    shine.rest = shineCurve(0);
    shine.sets = RunTarget::Material;
    shine.property = "_LevelShineProgress";
    shine.sprites = {boardCard};
    // Gives the card its resting look before the first new level. It needs boardCard to be set.
    shine.Write(*shine.rest);

    AddReaction({.on = {BoardEvent::Start, BoardEvent::LevelUp},
                 .tinted = {Ref(background->Object())},
                 .tints = backgroundTintColors});
    AddReaction({.on = {BoardEvent::LevelUp}, .runs = {shine}});
    AddReaction({.on = {BoardEvent::FourRows}, .animators = {boardController}, .trigger = "Dravix"});
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
