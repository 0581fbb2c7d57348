/*
 * Adds reactions that tie the console's lamp, faces, tint and screen flash to board events, and
 * lines up the opening wave of column trails. Hard drops also have an overload that is given the
 * columns and plays their upward trails directly, without a reaction.
 */
#include "themes/retrolcd/RetroLCDBoardObject.h"

#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Animator.h"
#include "runtime/particles/ParticleSystem.h"

namespace Quarrow::Vexa::Theme {

const Registered<RetroLCDBoardObject> registeredRetroLCDBoardObject;

void RetroLCDBoardObject::Fields(FieldList& f) {
    using Self = RetroLCDBoardObject;
    RecipeBoardObject::Fields(f);
    f("console", &Self::console)("consoleTint", &Self::consoleTint);
    f("screenFlash", &Self::screenFlash)("flashDuration", &Self::flashDuration);
    f("powerLight", &Self::powerLight)("emojis", &Self::emojis);
    f("upwardTrails", &Self::upwardTrails)("downwardTrails", &Self::downwardTrails);
    f("dravixWaveInterval", &Self::dravixWaveInterval)("dravixText", &Self::dravixText);
}

void RetroLCDBoardObject::Initialize() {
    using enum BoardEvent;
    const ValueRun erode{.curve = Curve({{0, 0}, {flashDuration, 10}}),
                         .sets = RunTarget::Material,
                         .property = "_Threshold",
                         .sprites = {screenFlash},
                         .showsSprites = true};
    // Start is listed as well, so that the first level already takes a tint.
    AddReaction({.on = {Start, LevelUp}, .tinted = {Ref(console->Object())}, .tints = consoleTint});
    AddReaction({.on = {LevelUp}, .animators = {powerLight}, .trigger = "LevelUp", .runs = {erode}});
    AddReaction({.on = {HardDrop}, .animators = {powerLight}, .trigger = "HardDrop"});
    AddReaction({.on = {FewRows}, .animators = {emojis}, .trigger = "ClearLine"});
    AddReaction({.on = {FourRows}, .animators = {powerLight, emojis}, .trigger = "Dravix"});

    // A wave runs from the middle columns to the outer ones.
    float wait = 0;
    // Step 0 plays trails 4 and 5, and step 4 plays 0 and 9, so downwardTrails needs at least ten
    // entries; with fewer, at() throws. The pauses grow: with an interval of 0.1 the steps begin
    // at 0, 0.1, 0.3, 0.6 and 1 seconds.
    for (std::size_t step = 0; step < 5; ++step) {
        AddReaction({.on = {Start}, .wait = wait, .play = {downwardTrails.at(4 - step), downwardTrails.at(5 + step)}});
        wait += dravixWaveInterval * float(step + 1);
    }
    // The text starts out invisible through its alpha; DravixText hands out the sprite to whoever
    // is to show it.
    dravixText->color = Color::White().WithAlpha(0);
    RecipeBoardObject::Initialize();
}

// The set holds a column once, however many cells of the piece lie in it, so its trail is played
// once. A column outside the list, even a negative one, makes at() throw.
void RetroLCDBoardObject::OnHardDrop(const std::set<int>& columns) const {
    for (const int column : columns)
        upwardTrails.at(std::size_t(column))->Play();
}

} // namespace Quarrow::Vexa::Theme
