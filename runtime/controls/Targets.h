// Finds the object that handles an event, and passes the event to its handlers.
#pragma once

#include "runtime/canvas/HitTest.h"
#include "runtime/canvas/Running.h"
#include "runtime/controls/Control.h"
#include "runtime/core/Log.h"

namespace Quarrow::Runtime {

/// The foremost object at a point of the screen.
inline Ref<SceneObject> HitAt(Vector2 point) {
    const std::vector<Hit> hits = HitTest::At(point);
    return hits.empty() ? nullptr : hits.front().object;
}

/// The nearest object, from this one upwards, on which such a handler runs.
template <class Handler>
Ref<SceneObject> TargetFor(const Ref<SceneObject>& from) {
    SceneObject* object = from.Get();
    while (object && !FirstRunning<Handler>(*object))
        object = object->PeekParent();
    return object;
}

template <class Handler, class Argument>
void Tell(const Ref<SceneObject>& target, void (Handler::*method)(Argument&),
          std::type_identity_t<Argument>& argument) {
    if (target)
        ForEachRunning<Handler>(
            *target, [&](Handler& handler) { Guarded("an interface event", [&] { (handler.*method)(argument); }); });
}

} // namespace Quarrow::Runtime
