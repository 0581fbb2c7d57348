/*
 * Adds the theme's particle effects as reactions to board events, and then lets the base class
 * initialize.
 */
#include "themes/minimal/MinimalBoardObject.h"

#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<MinimalBoardObject> registeredMinimalBoardObject;

void MinimalBoardObject::Fields(FieldList& f) {
    using Self = MinimalBoardObject;
    RecipeBoardObject::Fields(f);
    f("meteors", &Self::meteors)("meteorsBurst", &Self::meteorsBurst)("levelUp", &Self::levelUp);
}

void MinimalBoardObject::Initialize() {
    // The number grows with the rows: two and one more for each, so one row gives three meteors
    // and three rows give five.
    AddReaction({.on = {BoardEvent::FewRows}, .emit = {meteors}, .count = 2, .countPerRow = 1});
    AddReaction({.on = {BoardEvent::FourRows}, .play = {meteorsBurst}});
    AddReaction({.on = {BoardEvent::LevelUp}, .play = {levelUp}});
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
