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
    BoardReaction rowsCleared, fourRows, levelUp;
    rowsCleared.on = {BoardEvent::RowsCleared};
    rowsCleared.emit = {floatingPixels};
    rowsCleared.countPerRow = pixelsRowClearAmount;
    AddReaction(std::move(rowsCleared));

    fourRows.on = {BoardEvent::FourRows};
    fourRows.play = {dravixLightStreaks};
    fourRows.animators = {dravixAnimGroup};
    fourRows.trigger = "Dravix";
    AddReaction(std::move(fourRows));

    levelUp.on = {BoardEvent::LevelUp};
    levelUp.emit = {floatingPixels};
    levelUp.count = pixelsLevelUpAmount;
    levelUp.animators = {levelUpAnimGroup};
    levelUp.trigger = "LevelUp";
    AddReaction(std::move(levelUp));

    spotlights->Initialize();
    RecipeBoardObject::Initialize();
}

} // namespace Quarrow::Vexa::Theme
