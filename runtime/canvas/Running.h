// Finds the running components of some type on an object, for the canvas and the layout.
#pragma once

#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

/// T is a component's class, one of its bases, or an interface. The visitor may add components.
template <class T, class Visit>
void ForEachRunning(const SceneObject& object, Visit visit) {
    for (std::size_t index = 0; index < object.Components().size(); ++index)
        if (Component& component = *object.Components()[index]; component.IsRunning())
            if (T* match = dynamic_cast<T*>(&component))
                visit(*match);
}

/// Null if there is none.
template <class T>
T* FirstRunning(const SceneObject& object) {
    T* first = nullptr;
    ForEachRunning<T>(object, [&](T& match) { first = first ? first : &match; });
    return first;
}

} // namespace Quarrow::Runtime
