/*
 * Gives groups their list of participating children and the arithmetic that turns an alignment
 * into offsets and insets.
 */
#include "runtime/canvas/LayoutGroup.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

void LayoutGroup::Fields(FieldList& f) {
    f("padding", &LayoutGroup::padding)("align", &LayoutGroup::align);
}

std::vector<SceneObject*> LayoutGroup::Members() const {
    std::vector<SceneObject*> members;
    for (int index = 0; index < Object().ChildCount(); ++index)
        if (SceneObject& child = Object().Child(index); Layout::TakesPart(child))
            members.push_back(&child);
    return members;
}

float LayoutGroup::Lead(Axis axis, float spare) const {
    // Placement runs in rows of three. Right is 5, so 5 % 3 = 2 halves put all the spare width on
    // the left, and 5 / 3 = 1 half puts half the spare height above.
    const int halves = axis == Horizontal ? int(align) % 3 : int(align) / 3;
    return spare * float(halves) / 2;
}

void LayoutGroup::Place(SceneObject& child, Axis axis, float offset, float size) const {
    if (axis == Horizontal)
        child.SetInsetAndSize(Edge::Left, padding.left + offset, size);
    else
        child.SetInsetAndSize(Edge::Top, padding.top + offset, size);
}

} // namespace Quarrow::Runtime
