// What a component tells the layout about the room that its object wants.
#pragma once

#include "runtime/core/Math.h"

namespace Quarrow::Runtime {

class SceneObject;

/// A negative number says nothing.
struct LayoutSizes {
    float min = -1, preferred = -1;
    /// Its weight when spare room is shared out.
    float flexible = -1;
};

class ILayoutElement {
public:
    /// Heights are asked for when the widths are settled.
    virtual LayoutSizes Measure(Axis axis) = 0;
    /// Of an object's elements that say something, those of the highest priority decide, and of these the largest.
    virtual int LayoutPriority() const { return 0; }
    /// Whether the group above leaves the object out altogether.
    virtual bool IgnoresLayout() const { return false; }

protected:
    ~ILayoutElement() = default;
};

/// Asks for a new layout around the object, before the frame is drawn. Asked during a layout, it waits a frame.
void RequestLayout(SceneObject& object);

} // namespace Quarrow::Runtime
