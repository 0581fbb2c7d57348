// A piece of behaviour or appearance on a scene object.
#pragma once

#include "base/Event.h"
#include "base/Ref.h"
#include "runtime/scene/Routine.h"

#include <string>

namespace Quarrow::Runtime {

class ComponentType;
class FieldList;
class SceneObject;

/// Made by SceneObject::AddComponent or from a template. Constructors and destructors leave the scene alone: that is
/// what the hooks are for. A hook that throws is logged, and the game goes on.
class Component : public Trackable {
public:
    Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    virtual ~Component() = default;

    /// A class with fields of its own hides this, and calls that of its base first. See FieldList.h.
    static void Fields(FieldList&) {}

    SceneObject& Object() const { return *object; }
    const ComponentType& Type() const { return *type; }
    /// The name of its class, without the namespace.
    const std::string& TypeName() const;

    /// The component's own switch. Without it there are no updates and nothing is drawn; routines go on.
    bool Enabled() const { return enabled; }
    void SetEnabled(bool value);
    /// Enabled, on an active object: the time from OnEnable to OnDisable.
    bool IsRunning() const { return running; }

    /// Runs the routine up to its first wait. It ends for good when the object is deactivated or destroyed; on an
    /// inactive object it doesn't start, which is logged.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

    /// Takes this component alone off its object, at the end of the frame.
    void Remove();
    /// For whoever has written to its fields past their setters.
    void NotifyAnimated();

protected:
    /// Once, when the object is first active: inside the call that makes it so, whether or not this is enabled.
    /// The components behind it and below it exist by then, but haven't had this hook and don't run yet.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    /// Once, before the first update, and never inside the activation.
    virtual void OnStart() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDisable() {}
    /// Only after an OnCreate. References to everything that goes with it still hold.
    virtual void OnDestroy() {}

    // These reach running components only, at once.
    /// The size of the object's rect changed, perhaps through its parent's.
    virtual void OnResized() {}
    /// The object or one above it is about to get another parent.
    virtual void OnParentChanging() {}
    virtual void OnParentChanged() {}
    /// A child came, went, took another place, or was switched on or off.
    virtual void OnChildrenChanged() {}
    /// A child's rect was given another size.
    virtual void OnChildResized() {}
    /// An animation wrote to its fields, past their setters.
    virtual void OnAnimated() {}

    // These reach every created component of an active object.
    virtual void OnPause(bool /*paused*/) {}
    virtual void OnFocus(bool /*focused*/) {}
    virtual void OnQuit() {}

private:
    friend class ComponentType;
    friend class Copies;
    friend class Routines;
    friend class Scene;
    friend class SceneObject;

    template <class... Args>
    void RunHook(const char* hookName, void (Component::*hook)(Args...), Args... args);
    /// Runs the hooks that bring the component in line with its own switch and its object's state.
    void CatchUp();
    void End();

    SceneObject* object = nullptr;
    const ComponentType* type = nullptr;
    Component* copy = nullptr; // while its tree is being copied
    std::vector<RoutineHandle> routines;
    int updateSlot = -1, lateUpdateSlot = -1;
    bool enabled = true, created = false, creating = false, running = false, started = false, ended = false;
};

} // namespace Quarrow::Runtime
