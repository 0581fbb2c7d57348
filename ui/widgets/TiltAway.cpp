/*
 * Turns a child's horizontal distance from its group into an angle, which the horizontal pass
 * applies as a rotation and the vertical pass as a change of height. Without a group, nothing is
 * changed.
 */
#include "ui/widgets/TiltAway.h"

#include "runtime/canvas/LineLayoutGroup.h"
#include "runtime/scene/FieldList.h"

#include <glm/trigonometric.hpp>

namespace Quarrow::Vexa {

const Registered<TiltAway> registeredTiltAway;

void TiltAway::Fields(FieldList& f) {
    f("distanceForHalfRotation", &TiltAway::distanceForHalfRotation)("sinkFactor", &TiltAway::sinkFactor);
}

void TiltAway::Arrange(Axis axis) {
    const Ref<HorizontalLayoutGroup> group = Object().GetComponentInParents<HorizontalLayoutGroup>();
    if (!group || distanceForHalfRotation == 0)
        return;
    // With the default settings, a child at x = 250 gets 250 * -180 / 1000 = -45 degrees. Its y
    // then becomes 100 * (1 - cos 45°), about 29.3.
    const float degrees = group->Object().ToLocal(Object().Position()).x * -180 / distanceForHalfRotation;
    if (axis == Horizontal) {
        Object().SetLocalRotation(FromDegrees({0, 0, degrees}));
    } else {
        Vector3 position = Object().LocalPosition();
        position.y = -sinkFactor * (1 - std::cos(glm::radians(degrees)));
        Object().SetLocalPosition(position);
    }
}

} // namespace Quarrow::Vexa
