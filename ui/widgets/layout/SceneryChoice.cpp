/*
 * In the vertical layout, shows one of two sceneries by the object's height and lines up the low
 * one's bottom edge with the object's.
 */
#include "ui/widgets/layout/SceneryChoice.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<SceneryChoice> registeredSceneryChoice;

void SceneryChoice::Fields(FieldList& f) {
    f("leastHeight", &SceneryChoice::leastHeight)("scenery", &SceneryChoice::scenery);
    f("lowScenery", &SceneryChoice::lowScenery);
}

void SceneryChoice::Arrange(Axis axis) {
    if (axis == Horizontal)
        return; // the height isn't known yet
    // The comparison is strict: at exactly the least height the normal scenery stays.
    const bool isLow = Object().Size().y < leastHeight;
    scenery->SetActive(!isLow);
    lowScenery->SetActive(isLow);
    lowScenery->SetOffsetMin({0, Object().RectInParent().min.y});
}

} // namespace Quarrow::Vexa
