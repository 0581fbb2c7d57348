/*
 * Darkens the screen and the case along a curve, in a routine that takes one step each frame. Both
 * events share DoFlash and differ in the curve and in who gives way: a hard drop is ignored during
 * a flash, while a new level stops what runs.
 */
#include "themes/retroosc/RetroOscBoardObject.h"

#include "runtime/core/Time.h"
#include "runtime/drawing/SpriteRenderer.h"
#include "runtime/particles/ParticleSystem.h"
#include "runtime/scene/AtEnd.h"

namespace Quarrow::Vexa::Theme {

const Registered<RetroOscBoardObject> registeredRetroOscBoardObject;

void RetroOscBoardObject::Fields(FieldList& f) {
    using Self = RetroOscBoardObject;
    RecipeBoardObject::Fields(f);
    f("glowColor", &Self::glowColor)("caseSprites", &Self::caseSprites)("screen", &Self::screen);
    f("hardDropFlashCurve", &Self::hardDropFlashCurve)("levelUpFlashCurve", &Self::levelUpFlashCurve);
    f("screenHighlight", &Self::screenHighlight);
}

void RetroOscBoardObject::Initialize() {
    AddReaction({.on = {BoardEvent::FourRows}, .play = {screenHighlight}});
    screen->color = Color::White();
    // The case is dark until the first flash, whose end leaves it at the alpha given by the last
    // value of the curve.
    LightCase(0);
    RecipeBoardObject::Initialize();
}

void RetroOscBoardObject::OnHardDrop() {
    if (!hardDropFlash.IsRunning() && !levelUpDropFlash.IsRunning())
        hardDropFlash = StartRoutine(DoFlash(false));
    RecipeBoardObject::OnHardDrop();
}

void RetroOscBoardObject::OnLevelUp() {
    // Both are stopped before the new one starts, or two routines would write the same colours in
    // turn.
    hardDropFlash.Stop();
    levelUpDropFlash.Stop();
    levelUpDropFlash = StartRoutine(DoFlash(true));
    RecipeBoardObject::OnLevelUp();
}

Routine RetroOscBoardObject::DoFlash(bool isLevelUp) {
    const Curve& curve = isLevelUp ? levelUpFlashCurve : hardDropFlashCurve;
    // The loop stops short of the curve's end, since its last step is somewhere before it. This
    // sets the final state exactly: a curve that ends at 0 leaves the case at full alpha.
    const AtEnd rest(*this, [this, &curve] {
        screen->color = Color::White();
        LightCase(1 - curve(curve.Length()));
    });
    for (float time = 0; time < curve.Length();) {
        const float darkness = curve(time);
        screen->color = Lerp(Color::White(), Color::Black(), darkness);
        LightCase(1 - darkness);
        time += Time::Delta();
        co_await NextFrame();
    }
}

void RetroOscBoardObject::LightCase(float alpha) const {
    for (const Ref<SpriteRenderer>& sprite : caseSprites)
        sprite->color = glowColor.WithAlpha(alpha);
}

} // namespace Quarrow::Vexa::Theme
