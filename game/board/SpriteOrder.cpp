/*
 * Recomputes a sprite's sorting order from a height in every late update, after things have moved.
 */
#include "game/board/SpriteOrder.h"

#include "game/board/MonominoObject.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<SpriteOrder> registeredSpriteOrder;

void SpriteOrder::Fields(FieldList& f) {
    f("offset", &SpriteOrder::offset);
}

void SpriteOrder::OnCreate() {
    spriteRenderer = Object().GetComponent<SpriteRenderer>();
    const Ref<SceneObject> parent = Object().Parent();
    // Chosen once, at creation: a later change of parent has no effect.
    target = parent && parent->GetComponent<MonominoObject>() ? parent : Ref(Object());
}

void SpriteOrder::LateUpdate() {
    constexpr float ordersPerUnit = 10;
    // The fraction is cut off: height 1.25 with offset 3 gives 3 + 12 = 15.
    spriteRenderer->sortingOrder = offset + int(ordersPerUnit * target->Position().y);
}

} // namespace Quarrow::Vexa
