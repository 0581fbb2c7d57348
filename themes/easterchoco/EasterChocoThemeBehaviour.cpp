/*
 * Sets up the recipe of the theme in two parts: the constructor sets what is constant, and
 * StartHandler the steps that use the prefab, a template field, before the base starts.
 */
#include "themes/easterchoco/EasterChocoThemeBehaviour.h"

#include "runtime/particles/ParticleSystem.h"
#include "themes/easterchoco/EasterChocoBoardObject.h"

namespace Quarrow::Vexa::Theme::ShootingStar {

const Registered<EasterChocoThemeBehaviour> registeredEasterChocoThemeBehaviour;

EasterChocoThemeBehaviour::EasterChocoThemeBehaviour() {
    lockFlashColor = Color::White().WithAlpha(0.2f);
    moveDownDelayFactor = 0.5f;
    collapse = {{.wait = {.timesFD = 1}, .length = {.timesD = 1}, .ease = Ease::CubicOut, .moves = true}};
    // As long as the step above, wait included: with D = 1 and FD = 0.5, both come to 1.5.
    collapseEnd = {.timesD = 1, .timesFD = 1};
    trailEnd = TrailEnd::Shrink;
}

void EasterChocoThemeBehaviour::Fields(FieldList& f) {
    RecipeThemeBehaviour::Fields(f);
    f("minoBurstPrefab", &EasterChocoThemeBehaviour::minoBurstPrefab);
}

void EasterChocoThemeBehaviour::StartHandler(float duration) {
    constexpr Shade nothing{.color = Color::White().WithAlpha(0)};
    // Both ends of the colour are transparent, so the cell vanishes at once instead of fading.
    clear = {{.color = {{nothing, nothing}}, .effect = minoBurstPrefab}};
    wipe = {{.effect = minoBurstPrefab}};
    RecipeThemeBehaviour::StartHandler(duration);
}

} // namespace Quarrow::Vexa::Theme::ShootingStar
