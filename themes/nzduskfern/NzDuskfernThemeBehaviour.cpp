/*
 * Fills the recipe from the template's curve, effect and zoom fields. The constructor sets what
 * doesn't depend on them; StartHandler builds the rest, because in the constructor these fields
 * still have their defaults. It must do so before it calls the base class, which is to start with
 * the finished recipe.
 */
#include "themes/nzduskfern/NzDuskfernThemeBehaviour.h"

#include "runtime/particles/ParticleSystem.h"
#include "themes/nzduskfern/NzDuskfernBoardObject.h"

namespace Quarrow::Vexa::Theme::NZ {

const Registered<NzDuskfernThemeBehaviour> registeredNzDuskfernThemeBehaviour;

NzDuskfernThemeBehaviour::NzDuskfernThemeBehaviour() {
    lockFlashColor = {0.5f, 0.5f, 0.5f, 1};
    clearEnd = {};
}

void NzDuskfernThemeBehaviour::Fields(FieldList& f) {
    using Self = NzDuskfernThemeBehaviour;
    RecipeThemeBehaviour::Fields(f);
    f("moveDownBounceCurve", &Self::moveDownBounceCurve)("minoDissolveEffectPrefab", &Self::minoDissolveEffectPrefab);
    f("punchZoomFactor", &Self::punchZoomFactor)("punchZoomDuration", &Self::punchZoomDuration);
}

void NzDuskfernThemeBehaviour::StartHandler(float duration) {
    punchZoomFactor = std::clamp(punchZoomFactor, 0.0f, 1.0f);
    // The factor is the share of the view that is cut away: 0.05 gives 1 / 0.95, a zoom of about
    // 1.053, and 0 gives 1, no zoom.
    const float zoom = 1 / (1 - punchZoomFactor);
    clear = {{.effect = minoDissolveEffectPrefab, .effectInLetterColor = true}};
    clearCamera = {{.zoom = zoom, .duration = punchZoomDuration}};
    collapse = {{.length = {.timesD = 1}, .curve = moveDownBounceCurve, .moves = true}};
    wipeCamera = {.zoom = zoom, .duration = HardDropCameraAnimDuration()};
    RecipeThemeBehaviour::StartHandler(duration);
}

} // namespace Quarrow::Vexa::Theme::NZ
