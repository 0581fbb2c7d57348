/*
 * Switches a board's scenery between day and night, and plays its effects for a new level. Setup
 * begins by day; from then on OnDravix plays a flash, and the scenery follows when the theme calls
 * UpdateBoardStyle. isDay joins the two, as it picks the flash and is written by UpdateBoardStyle.
 */
#include "themes/ausnature/AusNatureBoardObject.h"

#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/AtEnd.h"

namespace Quarrow::Vexa::Theme {

const Registered<AusNatureBoardObject> registeredAusNatureBoardObject;

void AusNatureBoardObject::Fields(FieldList& f) {
    using Self = AusNatureBoardObject;
    RecipeBoardObject::Fields(f);
    f("levelUpRings", &Self::levelUpRings);
    f("daytimeObjects", &Self::daytimeObjects)("daytimeFlash", &Self::daytimeFlash);
    f("nighttimeObjects", &Self::nighttimeObjects)("nighttimeFlash", &Self::nighttimeFlash);
    f("birdSprites", &Self::birdSprites)("birdDarkenTint", &Self::birdDarkenTint);
    f("kangarooIdle", &Self::kangarooIdle)("kangarooJump", &Self::kangarooJump);
}

void AusNatureBoardObject::Initialize() {
    Setup();
    RecipeBoardObject::Initialize();
}

void AusNatureBoardObject::Setup() {
    jumpDuration = kangarooJump->duration;
    // The day's flash sets the time for both directions: with a longest lifetime of 1, FlashDelay
    // returns 0.5.
    flashDelay = daytimeFlash->lifetime.Max();
    UpdateBoardStyle(true);
}

void AusNatureBoardObject::UpdateBoardStyle(bool daytime) {
    isDay = daytime;
    daytimeObjects->SetActive(daytime);
    nighttimeObjects->SetActive(!daytime);
    for (const Ref<SpriteRenderer>& bird : birdSprites)
        bird->color = daytime ? Color::White() : birdDarkenTint;
}

// isDay holds the state being left until UpdateBoardStyle is called, so daytimeFlash leads into
// the night.
void AusNatureBoardObject::OnDravix() {
    (isDay ? daytimeFlash : nighttimeFlash)->Play();
    RecipeBoardObject::OnDravix();
}

void AusNatureBoardObject::OnLevelUp() {
    levelUpRings->Play();
    StartRoutine(DoKangarooJump());
    RecipeBoardObject::OnLevelUp();
}

Routine AusNatureBoardObject::DoKangarooJump() {
    // Shows the idle kangaroo again when the routine's scope ends, after a wait of jumpDuration,
    // which Setup must have taken before.
    const AtEnd sitAgain(*this, [this] { kangarooIdle->Object().SetActive(true); });
    kangarooIdle->Object().SetActive(false);
    kangarooJump->Play();
    co_await Seconds(jumpDuration);
}

} // namespace Quarrow::Vexa::Theme
