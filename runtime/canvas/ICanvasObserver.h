// For components that react to changes of the canvas and the canvas groups above them.
#pragma once

#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

/// Only running components are notified. When an object gets another parent, OnParentChanged is called instead.
class ICanvasObserver {
public:
    /// A canvas on the object or above it came, went, or was switched on or off.
    virtual void OnCanvasChanged() {}
    /// The canvas groups on the object or above it changed in anything but their alpha.
    virtual void OnCanvasGroupChanged() {}

protected:
    ~ICanvasObserver() = default;
};

/// Calls the hook on the object and all below it.
void TellCanvasObservers(const SceneObject& object, void (ICanvasObserver::*hook)());

} // namespace Quarrow::Runtime
