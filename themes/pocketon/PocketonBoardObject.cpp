/*
 * Keeps the board's look: the retro or colour style, the background pattern and the screen flash.
 * The theme chooses the style through UpdateBoardStyle and starts the flash through ColorIntro,
 * while the board itself moves the pattern on at each new level. Initialize sets the flash up
 * before anything can start it, and puts the board in its retro state.
 */
#include "themes/pocketon/PocketonBoardObject.h"

#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/text/WorldText.h"

namespace Quarrow::Vexa::Theme {

const Registered<PocketonBoardObject> registeredPocketonBoardObject;

void PocketonBoardObject::Fields(FieldList& f) {
    using Self = PocketonBoardObject;
    RecipeBoardObject::Fields(f);
    f("styleSwapIntroDuration", &Self::styleSwapIntroDuration)("styleSwapDuration", &Self::styleSwapDuration);
    f("styleSwapCurve", &Self::styleSwapCurve)("screenFlash", &Self::screenFlash);
    f("retroBackground", &Self::retroBackground)("colorBackground", &Self::colorBackground);
    f("backgroundPattern", &Self::backgroundPattern)("fireworks", &Self::fireworks);
    f("retroLevelTextColor", &Self::retroLevelTextColor)("colorLevelTextColor", &Self::colorLevelTextColor);
}

void PocketonBoardObject::Initialize() {
    colorIntro.sets = RunTarget::Material;
    colorIntro.property = "_Erode";
    colorIntro.curve = Curve({{0, 0}, {styleSwapIntroDuration, 10}});
    colorIntro.rest = 0.0f;
    colorIntro.sprites = {screenFlash};
    colorIntro.showsSprites = true;
    // The flash sprite stays hidden until ColorIntro starts the run.
    colorIntro.Show(false);

    AddReaction({.on = {BoardEvent::FourRows}, .play = {fireworks}});

    UpdateBoardStyle(false);
    // Must come before the call below, which shows pattern 0 and leaves the index at 1.
    backgroundIndex = 0;
    UpdateBackground();
    RecipeBoardObject::Initialize();
}

void PocketonBoardObject::UpdateBoardStyle(bool useColorSprites) {
    useColor = useColorSprites;
    retroBackground->SetActive(!useColor);
    colorBackground->SetActive(useColor);
    LevelLabel()->color = useColor ? colorLevelTextColor : retroLevelTextColor;
}

// Shows the pattern at the index, hides the others and then moves the index on. Three patterns
// come as 0, 1, 2, 0.
void PocketonBoardObject::UpdateBackground() {
    // Without patterns the remainder below would divide by zero.
    if (backgroundPattern.empty())
        return;
    for (std::size_t i = 0; i < backgroundPattern.size(); ++i)
        backgroundPattern[i]->Object().SetActive(i == backgroundIndex);
    backgroundIndex = (backgroundIndex + 1) % backgroundPattern.size();
}

void PocketonBoardObject::OnLevelUp() {
    UpdateBackground();
    RecipeBoardObject::OnLevelUp();
}

void PocketonBoardObject::ColorIntro() {
    colorIntro.Start(*this);
}

} // namespace Quarrow::Vexa::Theme
