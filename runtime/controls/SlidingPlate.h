// The plate under a row of tabs, which slides to the chosen one.
#pragma once

#include "runtime/controls/Control.h"

namespace Quarrow::Runtime {

/// Its object takes the rect of a target object, and follows it. In a layout group, the plate must ignore the layout.
class SlidingPlate final : public Component {
public:
    static void Fields(FieldList& f);

    /// Without a target, the plate has no size. In the frame in which it appears, it doesn't slide.
    void MoveUnder(Ref<SceneObject> value);

private:
    void OnEnable() override;
    void LateUpdate() override;

    Ref<SceneObject> target;
    std::optional<Rect> place; // in the parent's space
    Rect from;
    float progress = 1;
};

} // namespace Quarrow::Runtime
