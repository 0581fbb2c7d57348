// Measures the sizes that an object asks of its layout, and finds a place off the screen for objects that are out of
// use.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa::LayoutUtils {

// These return rects at (0, 0) with the size that the object's layout elements ask for. `dynamicSizing` is set to
// whether the width or the height came from a layout group.
Rect GetMinSize(SceneObject& rect, bool* dynamicSizing = nullptr);
Rect GetPreferredSize(SceneObject& rect, bool* dynamicSizing = nullptr);
Rect GetFlexibleSize(SceneObject& rect, bool* dynamicSizing = nullptr);

/// An anchored position far outside the panel, where nothing can be seen.
inline Vector2 OffscreenPositionFromRT(const SceneObject& panel) {
    return panel.AnchoredPosition() + 4.0f * panel.Size();
}

} // namespace Quarrow::Vexa::LayoutUtils
