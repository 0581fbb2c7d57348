/*
 * Consists of recipe values that the constructor sets; with no handler overridden, the base class
 * does all the work from them.
 */
#include "themes/base/BaseThemeBehaviour.h"

#include "themes/base/VantorBaseBoardObject.h"

namespace Quarrow::Vexa::Theme::Base {

const Registered<BaseThemeBehaviour> registeredBaseThemeBehaviour;

BaseThemeBehaviour::BaseThemeBehaviour() {
    constexpr Shade black{.color = Color::Black()}, grey{.color = {0.66f, 0.66f, 0.66f, 1}};
    // The change from black to grey takes the whole of D.
    clear = {{.length = {.timesD = 1}, .ease = Ease::CubicOut, .color = {{black, grey}}}};
    rowsCloseTo = Vector3(0);
    fourRowsAsOne = true;
    bouncesCamera = false;
}

} // namespace Quarrow::Vexa::Theme::Base
