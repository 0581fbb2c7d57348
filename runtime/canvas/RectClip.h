// Cuts off what is drawn and touched outside its object's rect, for the object and all below it.
#pragma once

#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

/// Clips nest. The pixels of a turned clip are cut to the upright box around it.
class RectClip : public Component {
public:
    /// Moves the cut inward, or outward where it is negative.
    Insets padding;

    static void Fields(FieldList& f);

    Rect ClipRect() const { return padding.Shrink(Object().LocalRect()); }
};

} // namespace Quarrow::Runtime
