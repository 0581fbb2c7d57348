/*
 * Builds its recipes in two stages. The constructor sets those that need no template field, and
 * StartHandler adds those that use defaultMinoColor, before the base class gets the start event.
 */
#include "themes/retroosc/RetroOscThemeBehaviour.h"

#include "themes/retroosc/RetroOscBoardObject.h"

namespace Quarrow::Vexa::Theme::RetroLCD {

namespace {

constexpr Span share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};

} // namespace

const Registered<RetroOscThemeBehaviour> registeredRetroOscThemeBehaviour;

RetroOscThemeBehaviour::RetroOscThemeBehaviour() {
    // Drops the steps of the base class, as StartHandler appends to this list.
    lock = {};
    // Only the width goes to 0. The height stays at 1, which leaves an upright line.
    clear = {{.length = share, .scale = {{Vector3(1), {0, 1, 0}}}}};
    clearEnd = {.seconds = 0.5f, .timesD = 1};
    collapse = {{.wait = {.timesD = 1}, .moves = true}};
    trailAnimDuration = 0.35f;
    trailEnd = TrailEnd::Shrink;
}

void RetroOscThemeBehaviour::Fields(FieldList& f) {
    RecipeThemeBehaviour::Fields(f);
    f("defaultMinoColor", &RetroOscThemeBehaviour::defaultMinoColor);
}

void RetroOscThemeBehaviour::StartHandler(float duration) {
    const Shade unseen{.color = Color::White().WithAlpha(0)}, lit{.color = defaultMinoColor};
    lock.push_back({.color = {{unseen, unseen}}});
    lock.push_back({.wait = share, .color = {{lit, lit}}});
    garbage = {{.color = {{unseen, unseen}}},
               {.wait = rest, .length = rest, .ease = Ease::CubicIn, .color = {{unseen, lit}}}};
    RecipeThemeBehaviour::StartHandler(duration);
}

} // namespace Quarrow::Vexa::Theme::RetroLCD
