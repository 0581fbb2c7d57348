// The plate of a row of tabs, which slides to the chosen one.
#pragma once

#include "runtime/controls/Control.h"

namespace Quarrow::Runtime {

/// Its object takes the rect of another, and follows it. In a layout group it has to be left out of the layout.
class SlidingPlate final : public Component {
public:
    Pace pace{0.18f, Ease::CubicOut};

    static void Fields(FieldList& f);

    /// With none it shrinks to nothing. It doesn't slide in the frame in which it appears.
    void MoveUnder(Ref<SceneObject> value);

private:
    void OnEnable() override;
    void LateUpdate() override;

    Ref<SceneObject> target;
    std::optional<Rect> place; // in the parent
    Rect from;
    float progress = 1;
};

} // namespace Quarrow::Runtime
