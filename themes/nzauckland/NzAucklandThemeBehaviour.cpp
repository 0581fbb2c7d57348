/*
 * Sets the timing, colours and scale of the theme's steps, which the recipe base class plays.
 */
#include "themes/nzauckland/NzAucklandThemeBehaviour.h"

#include "themes/nzauckland/NzAucklandBoardObject.h"

namespace Quarrow::Vexa::Theme::NZ {

const Registered<NzAucklandThemeBehaviour> registeredNzAucklandThemeBehaviour;

NzAucklandThemeBehaviour::NzAucklandThemeBehaviour() {
    constexpr Shade white{.color = Color::White()};
    constexpr Span share{.timesFD = 1}, rest{.timesD = 1, .timesFD = -1};
    moveDownDelayFactor = 0.5f;
    lockFlashColor = {0.6f, 0.6f, 0.6f, 1};
    // The first step whitens the cells at once. The second takes their height from 1 to 0 and
    // leaves the width alone.
    clear = {{.color = {{white, white}}}, {.length = share, .scale = {{Vector3(1), {1, 0, 1}}}}};
    // The wait is as long as the squashing, so the stack sets off when the rows are flat.
    collapse = {{.wait = share, .length = rest, .ease = Ease::CubicIn, .moves = true}};
    garbage = WhiteFlash();
    trailEnd = TrailEnd::Shrink;
}

} // namespace Quarrow::Vexa::Theme::NZ
