/*
 * Ties lights, pixels and animations to the board's events. Initialize adds the reactions, sets
 * the spotlights' clock back to zero and then hands over to the base. The same floatingPixels
 * serve cleared rows and new levels, with different amounts.
 */
#include "themes/aussydney/AusSydneyBoardObject.h"

#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"
#include "themes/aussydney/AusSydneySpotlights.h"

namespace Quarrow::Vexa::Theme {

const Registered<AusSydneyBoardObject> registeredAusSydneyBoardObject;

void AusSydneyBoardObject::Fields(FieldList& f) {
    using Self = AusSydneyBoardObject;
    RecipeBoardObject::Fields(f);
    f("dravixAnimGroup", &Self::dravixAnimGroup)("dravixLightStreaks", &Self::dravixLightStreaks);
    f("levelUpAnimGroup", &Self::levelUpAnimGroup)("spotlights", &Self::spotlights);
    f("floatingPixels", &Self::floatingPixels)("pixelsLevelUpAmount", &Self::pixelsLevelUpAmount);
    f("pixelsRowClearAmount", &Self::pixelsRowClearAmount);
}

void AusSydneyBoardObject::Initialize() {
    // The amount grows with the rows: at 12 for each, three rows emit 36 pixels.
    AddReaction({.on = {BoardEvent::RowsCleared}, .emit = {floatingPixels}, .countPerRow = pixelsRowClearAmount});
    AddReaction({.on = {BoardEvent::FourRows},
                 .play = {dravixLightStreaks},
                 .animators = {dravixAnimGroup},
                 .trigger = "Dravix"});
    // Here the amount is fixed, as a new level has no number of rows to multiply by.
    AddReaction({.on = {BoardEvent::LevelUp},
                 .emit = {floatingPixels},
                 .count = pixelsLevelUpAmount,
                 .animators = {levelUpAnimGroup},
                 .trigger = "LevelUp"});
    // Restarts the sweep, but the lights keep the time offsets that they drew when they were
    // created.
    spotlights->Initialize();
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
