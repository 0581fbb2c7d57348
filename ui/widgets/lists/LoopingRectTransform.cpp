/*
 * Moves an object by its rate in each frame and, once it has wholly left its parent, puts it back
 * by the parent's size plus its own.
 */
#include "ui/widgets/lists/LoopingRectTransform.h"

#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<LoopingRectTransform> registeredLoopingRectTransform;

void LoopingRectTransform::Fields(FieldList& f) {
    f("movementRate", &LoopingRectTransform::movementRate)("movementEnabled", &LoopingRectTransform::movementEnabled);
}

void LoopingRectTransform::Update() {
    const Ref<SceneObject> parent = Object().Parent();
    if (!parent || !movementEnabled)
        return;
    Vector2 position = Object().AnchoredPosition() + movementRate * Time::Delta();
    // Inset below measures where the object is now, so the step has to be applied first.
    Object().SetAnchoredPosition(position);
    for (const Axis axis : {Horizontal, Vertical}) {
        const bool forward = movementRate[axis] > 0;
        const Edge behind =
            axis == Horizontal ? (forward ? Edge::Left : Edge::Right) : (forward ? Edge::Bottom : Edge::Top);
        // Moving right in a parent 300 wide, an object 50 wide is out at a left inset of 301; 301
        // - 350 puts it at -49, with one unit in view.
        const float room = parent->Size()[axis], way = room + Object().Size()[axis];
        if (movementRate[axis] != 0 && Object().Inset(behind) > room)
            position[axis] += forward ? -way : way;
    }
    Object().SetAnchoredPosition(position);
}

} // namespace Quarrow::Vexa
