#include "themes/easteregg/EasterEggThemeBehaviour.h"

#include "themes/easteregg/EasterEggBoardObject.h"

namespace Quarrow::Vexa::Theme::NZ {

const Registered<EasterEggThemeBehaviour> registeredEasterEggThemeBehaviour;

void EasterEggThemeBehaviour::Fields(FieldList& f) {
    using Self = EasterEggThemeBehaviour;
    RecipeThemeBehaviour::Fields(f);
    f("iMinoColor", &Self::iMinoColor)("jMinoColor", &Self::jMinoColor)("lMinoColor", &Self::lMinoColor);
    f("oMinoColor", &Self::oMinoColor)("sMinoColor", &Self::sMinoColor)("tMinoColor", &Self::tMinoColor);
    f("zMinoColor", &Self::zMinoColor)("moveDownBounceCurve", &Self::moveDownBounceCurve);
    f("minoBurstPrefab", &Self::minoBurstPrefab);
}

void EasterEggThemeBehaviour::StartHandler(float duration) {
    constexpr Shade nothing{.color = Color::Clear()};
    letterColors = {iMinoColor, oMinoColor, sMinoColor, zMinoColor, lMinoColor, jMinoColor, tMinoColor};
    clear = {{.color = {{nothing, nothing}}, .effect = minoBurstPrefab, .effectInLetterColor = true}};
    collapse = {{.length = {.timesD = 1}, .curve = moveDownBounceCurve, .moves = true}};
    RecipeThemeBehaviour::StartHandler(duration);
}

} // namespace Quarrow::Vexa::Theme::NZ
