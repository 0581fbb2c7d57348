/*
 * Builds the steps for clearing and collapsing when the theme starts, and then calls the base.
 * They can't be set in a constructor, as the curve and the prefab are template fields.
 */
#include "themes/easteregg/EasterEggThemeBehaviour.h"

#include "runtime/particles/ParticleSystem.h"
#include "themes/easteregg/EasterEggBoardObject.h"

namespace Quarrow::Vexa::Theme::NZ {

const Registered<EasterEggThemeBehaviour> registeredEasterEggThemeBehaviour;

void EasterEggThemeBehaviour::Fields(FieldList& f) {
    using Self = EasterEggThemeBehaviour;
    RecipeThemeBehaviour::Fields(f);
    f("moveDownBounceCurve", &Self::moveDownBounceCurve)("minoBurstPrefab", &Self::minoBurstPrefab);
}

void EasterEggThemeBehaviour::StartHandler(float duration) {
    constexpr Shade nothing{.color = Color::Clear()};
    // Clear at both ends, so the cell is gone at once and only its burst shows.
    clear = {{.color = {{nothing, nothing}}, .effect = minoBurstPrefab, .effectInLetterColor = true}};
    collapse = {{.length = {.timesD = 1}, .curve = moveDownBounceCurve, .moves = true}};
    RecipeThemeBehaviour::StartHandler(duration);
}

} // namespace Quarrow::Vexa::Theme::NZ
