/*
 * Calls one hook on the running observers of an object and everything below it.
 */
#include "runtime/canvas/ICanvasObserver.h"

#include "runtime/core/Log.h"

namespace Quarrow::Runtime {

void TellCanvasObservers(const SceneObject& object, void (ICanvasObserver::*hook)()) {
    for (const Ref<ICanvasObserver>& observer : object.GetComponentsInChildren<ICanvasObserver>())
        if (const Ref<Component> component = observer.As<Component>(); component && component->IsRunning())
            Guarded("A change of the canvas", [&] { (*observer.*hook)(); });
}

} // namespace Quarrow::Runtime
