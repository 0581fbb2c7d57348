/*
 * Turns board events into changes of two sprites: numbers in the background's material, and the
 * green channel of the board sprite. Backdrop and Light build the runs for these, and Initialize
 * combines them with curves and events. The ring and flash curves are made from the template
 * fields, so those must be filled first.
 */
#include "themes/nzduskfern/NzDuskfernBoardObject.h"

#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa::Theme {

const Registered<NzDuskfernBoardObject> registeredNzDuskfernBoardObject;

void NzDuskfernBoardObject::Fields(FieldList& f) {
    using Self = NzDuskfernBoardObject;
    RecipeBoardObject::Fields(f);
    f("backgroundSprite", &Self::backgroundSprite)("backgroundRingDuration", &Self::backgroundRingDuration);
    f("backgroundLineClearBoost", &Self::backgroundLineClearBoost)("boardSprite", &Self::boardSprite);
    f("levelUpTints", &Self::levelUpTints)("boardGlowCurve", &Self::boardGlowCurve);
    f("boardFlashCurve", &Self::boardFlashCurve)("dravixBall", &Self::dravixBall);
}

void NzDuskfernBoardObject::Initialize() {
    using enum BoardEvent;
    constexpr float ringEnd = 1.3f; // beyond the edge of the picture
    const Curve ring({{0, 0}, {backgroundRingDuration, ringEnd}});
    // The flash starts at its full boost and fades to 0 in the time of the ring. With the default
    // fields it goes from 0.5 to 0 in one second.
    const Curve flash({{0, backgroundLineClearBoost}, {backgroundRingDuration, 0}});

    // Start is listed too, so that the first level gets a tint without a level-up.
    AddReaction({.on = {Start, LevelUp}, .tinted = {backgroundSprite->Object()}, .tints = levelUpTints});
    AddReaction({.on = {LevelUp}, .runs = {Backdrop("_PulseOffset", ring)}});
    AddReaction({.on = {RowsCleared, Wipe}, .runs = {Backdrop("_FlashBoost", flash)}});
    AddReaction({.on = {FourRows}, .animators = {dravixBall}, .trigger = "Dravix"});
    AddReaction({.on = {FourRows, Wipe}, .runs = {Light(boardGlowCurve)}});
    // The end of the glow also ends a ring.
    AddReaction(
        {.on = {FourRows, Wipe}, .wait = boardGlowCurve.Length(), .runs = {Backdrop("_PulseOffset", Curve({{0, 0}}))}});
    AddReaction({.on = {HardDrop}, .runs = {Light(boardFlashCurve)}});
    // The argument is the value to write, not a time on the curve, where 0 would give the full
    // boost. This keeps the background dark until the first clear.
    Backdrop("_FlashBoost", flash).Write(0);
    RecipeBoardObject::Initialize();
}

// Takes the sprite's colour at the time of the call as the base. The two end colours differ only
// in green, so a curve value of 0.25 gives a green of 0.25 and leaves red, blue and alpha as they
// were. The green found now becomes the resting value, so the sprite must have its normal colour
// when Initialize runs.
ValueRun NzDuskfernBoardObject::Light(const Curve& curve) const {
    const Color color = boardSprite->color;
    ValueRun run;
    run.curve = curve;
    run.rest = color.g;
    run.sets = RunTarget::Color;
    run.colors = {{color.r, 0, color.b, color.a}, {color.r, 1, color.b, color.a}};
    run.sprites = {boardSprite};
    return run;
}

ValueRun NzDuskfernBoardObject::Backdrop(std::string property, const Curve& curve) const {
    ValueRun run;
    run.curve = curve;
    run.sets = RunTarget::Material;
    run.property = std::move(property);
    run.sprites = {backgroundSprite};
    return run;
}

} // namespace Quarrow::Vexa::Theme
