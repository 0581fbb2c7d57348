// How a component tells the layout what room its object wants.
#pragma once

#include "runtime/core/Math.h"

namespace Quarrow::Runtime {

class SceneObject;

/// A negative number means that the component has no preference.
struct LayoutSizes {
    float min = -1, preferred = -1;
    /// The object's weight when spare room is shared out.
    float flexible = -1;
};

class ILayoutElement {
public:
    /// Heights are measured when the widths have been settled.
    virtual LayoutSizes Measure(Axis axis) = 0;
    /// If several components of an object have a preference, the highest priority decides, and then the largest size.
    virtual int LayoutPriority() const { return 0; }
    /// Whether the group above leaves the object out altogether.
    virtual bool IgnoresLayout() const { return false; }

protected:
    ~ILayoutElement() = default;
};

/// Requests a new layout around the object, before the frame is drawn. A request during a layout waits for a frame.
void RequestLayout(SceneObject& object);

} // namespace Quarrow::Runtime
