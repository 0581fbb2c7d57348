/*
 * Sets the timing and colours of the theme's steps, which the recipe base class plays.
 */
#include "themes/minimal/MinimalThemeBehaviour.h"

#include "themes/minimal/MinimalBoardObject.h"

namespace Quarrow::Vexa::Theme::ShootingStar {

const Registered<MinimalThemeBehaviour> registeredMinimalThemeBehaviour;

MinimalThemeBehaviour::MinimalThemeBehaviour() {
    constexpr Shade white{.color = Color::White()};
    constexpr Span whole{.timesD = 1}, share{.timesFD = 1};

    moveDownDelayFactor = 0.5f;
    lockFlashColor = {0.6f, 0.6f, 0.6f, 1};
    // With white at both ends and no length, the cells turn white at once instead of fading.
    clear = {{.color = {{white, white}}}};
    // The stack waits, and then takes all of the time to fall.
    collapse = {{.wait = share, .length = whole, .ease = Ease::CubicOut, .moves = true}};
    // Matches the collapse above: a wait of one timesFD and a fall of one timesD. If either
    // changes, this must change too, or the phase ends out of step with the fall.
    collapseEnd = {.timesD = 1, .timesFD = 1};
    garbage = WhiteFlash();
    trailEnd = TrailEnd::Shrink;
}

} // namespace Quarrow::Vexa::Theme::ShootingStar
