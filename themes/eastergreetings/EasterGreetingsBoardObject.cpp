/*
 * Looks after the background sprite of the card. Initialize adds the reaction to four rows, which
 * triggers the animator and runs the glow, and sets the first tint. Each new level moves on to the
 * next tint, and Update shifts the detail texture at intervals.
 */
#include "themes/eastergreetings/EasterGreetingsBoardObject.h"

#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/motion/Animator.h"

namespace Quarrow::Vexa::Theme {

const Registered<EasterGreetingsBoardObject> registeredEasterGreetingsBoardObject;

void EasterGreetingsBoardObject::Fields(FieldList& f) {
    using Self = EasterGreetingsBoardObject;
    RecipeBoardObject::Fields(f);
    f("background", &Self::background)("backgroundAnimationSpeed", &Self::backgroundAnimationSpeed);
    f("backgroundGlowCurve", &Self::backgroundGlowCurve)("backgroundTintColors", &Self::backgroundTintColors);
}

void EasterGreetingsBoardObject::Initialize() {
    const ValueRun glow{.curve = backgroundGlowCurve,
                        .rest = 0,
                        .sets = RunTarget::Material,
                        .property = "_Glow",
                        .sprites = {background}};
    const Ref<Animator> eggTopper = Object().GetComponent<Animator>();
    AddReaction({.on = {BoardEvent::FourRows}, .animators = {eggTopper}, .trigger = "Dravix", .runs = {glow}});
    // Puts the glow at its resting value now, since the run writes it only after four rows.
    glow.Write(0);
    background->color = backgroundTintColors[0];
    // Until this is set, Update leaves the material alone.
    isInitialized = true;
    RecipeBoardObject::Initialize();
}

void EasterGreetingsBoardObject::OnLevelUp() {
    IterateTintColor();
    RecipeBoardObject::OnLevelUp();
}

void EasterGreetingsBoardObject::IterateTintColor() {
    // With three tints, the index goes 1, 2, 0, 1. An empty list would mean a remainder by zero.
    currentTintIndex = (currentTintIndex + 1) % backgroundTintColors.size();
    background->color = backgroundTintColors[currentTintIndex];
}

void EasterGreetingsBoardObject::Update() {
    if (!isInitialized)
        return;
    // At a speed of 0.1 and frames of 0.04 seconds, the time reaches 0.12 in the third frame, and
    // the detail jumps in the fourth. At 0 it jumps in every second frame.
    if (time > backgroundAnimationSpeed) {
        background->OwnMaterial().SetTextureOffset("_Detail", {Random::Value(), Random::Value()});
        time = 0;
    } else
        time += Time::Delta();
}

} // namespace Quarrow::Vexa::Theme
