/*
 * Fills in the recipe for clearing and collapsing, and hands the cells' views back when the board
 * is emptied.
 */
#include "themes/halloweenfranken/HalloweenFrankenThemeBehaviour.h"

#include "themes/halloweenfranken/HalloweenFrankenBoardObject.h"

namespace Quarrow::Vexa::Theme::HalloweenFranken {

const Registered<HalloweenFrankenThemeBehaviour> registeredHalloweenFrankenThemeBehaviour;

HalloweenFrankenThemeBehaviour::HalloweenFrankenThemeBehaviour() {
    const Vector3 nothing(0);
    // Both ends of the scale are zero and the step has no length, so there is no shrinking to see.
    clear = {{.scale = {{nothing, nothing}}}};
    clearEnd = {.seconds = 0.1f, .timesD = 1};
    collapse = {{.wait = {.timesD = 1}, .moves = true}};
}

// The duration goes unused, because the views go back within this call.
void HalloweenFrankenThemeBehaviour::ClearAllMonominosHandler(float /*duration*/, Engine::Monominos monominos) {
    ReturnViews(monominos);
}

} // namespace Quarrow::Vexa::Theme::HalloweenFranken
