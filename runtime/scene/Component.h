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

/// Components are made by SceneObject::AddComponent or from a template. Their constructors and destructors must not
/// touch the scene; the hooks below are for that. When a hook throws, the exception is logged and the game goes on.
class Component : public Trackable {
public:
    Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;
    virtual ~Component() = default;

    /// A class with fields of its own declares its own Fields, which calls its base's first. See FieldList.h.
    static void Fields(FieldList&) {}

    SceneObject& Object() const { return *object; }
    const ComponentType& Type() const { return *type; }
    /// The name of the component's class, without the namespace.
    const std::string& TypeName() const;

    /// The component's own switch. A disabled component is neither updated nor drawn, but its routines go on.
    bool Enabled() const { return enabled; }
    void SetEnabled(bool value);
    /// Whether the component is enabled and its object is active. This is so from OnEnable to OnDisable.
    bool IsRunning() const { return running; }

    /// Runs the routine up to its first wait. Deactivating or destroying the object ends the routine for good. If the
    /// object is inactive, the routine doesn't start, and an error is logged.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutines();

    /// Removes this component from its object at the end of the frame.
    void Remove();
    /// Calls OnAnimated. Whoever writes to the fields without their setters calls this afterwards.
    void NotifyAnimated();

protected:
    /// Runs once, when the object first becomes active: inside the call that activates it, and even if the component is
    /// disabled. The object's later components and its children exist by then, but none of their hooks has run.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    /// Runs once, before the first update, and never inside the call that activates the object.
    virtual void OnStart() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDisable() {}
    /// Runs only if OnCreate has run. References to objects that are destroyed together with this one are still valid.
    virtual void OnDestroy() {}

    // These hooks are called at once, and only while the component is running.
    /// The size of the object's rect changed, perhaps because its parent's did.
    virtual void OnResized() {}
    /// The size of the parent's rect changed, whether or not the object's own did.
    virtual void OnParentResized() {}
    /// The object, or one above it, is about to get another parent.
    virtual void OnParentChanging() {}
    virtual void OnParentChanged() {}
    /// A child was added, removed, moved to another index, or switched on or off.
    virtual void OnChildrenChanged() {}
    /// A child's rect was given a new size. A child that only stretches with this object doesn't count.
    virtual void OnChildResized() {}
    /// An animation wrote to the component's fields without calling their setters.
    virtual void OnAnimated() {}

    // These hooks are also called on disabled components, as long as the object is active.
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
    /// Calls the hooks that are due after the component's own switch or its object's state has changed.
    void CatchUp();
    void End();

    SceneObject* object = nullptr;
    const ComponentType* type = nullptr;
    Component* copy = nullptr; // its counterpart, while its tree is being copied
    std::vector<RoutineHandle> routines;
    int updateSlot = -1, lateUpdateSlot = -1;
    bool enabled = true, created = false, creating = false, running = false, started = false, ended = false;
};

} // namespace Quarrow::Runtime
