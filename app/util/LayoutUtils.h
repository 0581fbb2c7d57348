// What the layout knows of an object's sizes, and where objects that are out of use can wait.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::LayoutUtils {

// Rects at (0, 0) with the size that the object's layout elements ask for. `dynamicSizing` learns whether the width or
// the height came from a layout group.
Rect GetMinSize(SceneObject& rect, bool* dynamicSizing = nullptr);
Rect GetPreferredSize(SceneObject& rect, bool* dynamicSizing = nullptr);
Rect GetFlexibleSize(SceneObject& rect, bool* dynamicSizing = nullptr);

/// An anchored position well outside of what can be seen.
inline Vector2 OffscreenPositionFromRT(const SceneObject& panel) {
    return panel.AnchoredPosition() + 4.0f * panel.Size();
}

} // namespace Quarrow::Vexa::LayoutUtils
