/*
 * Sets the timing and colours of the theme's steps, which the recipe base class plays.
 */
#include "themes/nznature/NzNatureThemeBehaviour.h"

#include "themes/nznature/NzNatureBoardObject.h"

namespace Quarrow::Vexa::Theme::NZ {

const Registered<NzNatureThemeBehaviour> registeredNzNatureThemeBehaviour;

NzNatureThemeBehaviour::NzNatureThemeBehaviour() {
    constexpr Span whole{.timesD = 1}, share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};
    // Fading from black to unseen also brightens the cell, since unseen is white without alpha:
    // halfway it is a half-transparent grey.
    constexpr Shade flash{Shade::Source::Flash}, black{.color = Color::Black()}, unseen{.color = {1, 1, 1, 0}};

    lockFlashColor = {1, 1, 1, 0.25f};
    moveDownDelayFactor = 0.8f;
    lock = {{.length = whole, .ease = Ease::CubicIn, .color = {{flash, black}}}};
    clear = {{.length = share, .ease = Ease::CubicOut, .color = {{black, unseen}}}};
    // The stack waits until the fade-out of the cleared cells is over, as both use share.
    collapse = {{.wait = share, .length = rest, .ease = Ease::QuadIn, .moves = true}};
    // Hides the new cells at once; the second step shows them after its wait.
    garbage = {{.color = {{unseen, unseen}}},
               {.wait = rest, .length = rest, .ease = Ease::CubicIn, .color = {{unseen, black}}}};
    impactPlace = ImpactPlace::Start;
}

} // namespace Quarrow::Vexa::Theme::NZ
