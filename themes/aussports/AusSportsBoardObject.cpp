/*
 * Ties the effects of the board to its events: Initialize adds the reactions from the fields, and
 * then hands over to the base.
 */
#include "themes/aussports/AusSportsBoardObject.h"

#include "runtime/motion/AnimationPlayer.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<AusSportsBoardObject> registeredAusSportsBoardObject;

void AusSportsBoardObject::Fields(FieldList& f) {
    using Self = AusSportsBoardObject;
    RecipeBoardObject::Fields(f);
    f("levelUpEffect", &Self::levelUpEffect)("confetti", &Self::confetti);
    f("dravixGraphics", &Self::dravixGraphics)("playerDots", &Self::playerDots);
}

void AusSportsBoardObject::Initialize() {
    AddReaction({.on = {BoardEvent::FourRows}, .play = {confetti}, .clips = {dravixGraphics}});
    // playerDots is a whole list, so it has a reaction of its own to the same event as the
    // confetti.
    AddReaction({.on = {BoardEvent::FourRows}, .clips = playerDots});
    AddReaction({.on = {BoardEvent::LevelUp}, .play = {levelUpEffect}});
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
