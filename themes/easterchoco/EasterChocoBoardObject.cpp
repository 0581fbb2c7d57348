/*
 * Adds two reactions that play particles, one for four rows and one for a new level, before the
 * base is initialized. Initialize reads both fields, so they must be filled by then.
 */
#include "themes/easterchoco/EasterChocoBoardObject.h"

#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<EasterChocoBoardObject> registeredEasterChocoBoardObject;

void EasterChocoBoardObject::Fields(FieldList& f) {
    RecipeBoardObject::Fields(f);
    f("confetti", &EasterChocoBoardObject::confetti)("sparkles", &EasterChocoBoardObject::sparkles);
}

void EasterChocoBoardObject::Initialize() {
    AddReaction({.on = {BoardEvent::FourRows}, .play = confetti});
    AddReaction({.on = {BoardEvent::LevelUp}, .play = {sparkles}});
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
