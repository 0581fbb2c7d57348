// Clips its object and all below it to the object's rect, for drawing and for touches.
#pragma once

#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

/// Clips nest. A rotated clip cuts the picture to the upright box around it.
class RectClip : public Component {
public:
    /// Moves the edges of the clip inward, or outward where it is negative.
    Insets padding;

    static void Fields(FieldList& f);

    Rect ClipRect() const { return padding.Shrink(Object().LocalRect()); }
};

} // namespace Quarrow::Runtime
