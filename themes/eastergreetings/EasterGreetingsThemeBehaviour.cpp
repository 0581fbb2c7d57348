/*
 * Sets up the recipe of the theme: fixed steps in the constructor, and the clearing in
 * StartHandler, where the prefab is known. Waits count from a common start, so new garbage cells
 * are hidden at D - FD and shown again 0.2 seconds later.
 */
#include "themes/eastergreetings/EasterGreetingsThemeBehaviour.h"

#include "runtime/particles/ParticleSystem.h"
#include "themes/eastergreetings/EasterGreetingsBoardObject.h"

namespace Quarrow::Vexa::Theme::NZ {

namespace {

// Both are white and differ only in alpha, so a change between them never shifts the hue.
constexpr Shade hidden{.color = {1, 1, 1, 0}}, shown{.color = Color::White()};

} // namespace

const Registered<EasterGreetingsThemeBehaviour> registeredEasterGreetingsThemeBehaviour;

EasterGreetingsThemeBehaviour::EasterGreetingsThemeBehaviour() {
    moveDownDelayFactor = 0.5f;
    collapse = {{.wait = {.timesFD = 1}, .moves = true}};
    // New cells are there at once, and blink while the stack rises.
    garbage = {{.wait = {.timesD = 1, .timesFD = -1}, .color = {{hidden, hidden}}},
               {.wait = {.seconds = 0.2f, .timesD = 1, .timesFD = -1}, .color = {{shown, shown}}}};
}

void EasterGreetingsThemeBehaviour::Fields(FieldList& f) {
    RecipeThemeBehaviour::Fields(f);
    f("minoRemoveEffectPrefab", &EasterGreetingsThemeBehaviour::minoRemoveEffectPrefab);
}

void EasterGreetingsThemeBehaviour::StartHandler(float duration) {
    clear = {{.color = {{hidden, hidden}}, .effect = minoRemoveEffectPrefab, .effectInLetterColor = true}};
    RecipeThemeBehaviour::StartHandler(duration);
}

} // namespace Quarrow::Vexa::Theme::NZ
