// The scene owns all objects, and calls their components' hooks in each frame.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

class Scene : public Service<Scene> {
public:
    Scene();
    ~Scene();

    /// Replaces the scene at the end of the frame: destroys the objects that don't survive loads, and puts the children
    /// of this template's root at the top of the scene. Throws at once if there is no such template.
    ///
    /// To destroy a surviving object along with the old scene, call SetSurvivesLoads(false) on it, not Destroy.
    static void Load(std::string_view path);

    static std::vector<Ref<SceneObject>> Roots() { return Current().top->Children(); }
    static Ref<SceneObject> Find(std::string_view path) { return Current().top->Find(path); }
    template <class T>
    static Ref<T> FindComponent(Inactive inactive = Inactive::Skip) {
        return Current().top->GetComponentInChildren<T>(inactive);
    }
    template <class T>
    static std::vector<Ref<T>> FindComponents(Inactive inactive = Inactive::Skip) {
        return Current().top->GetComponentsInChildren<T>(inactive);
    }
    /// Templates don't count.
    static int ObjectCount();

    /// Creates an empty object that never runs.
    Ref<SceneObject> CreateTemplate();

    // The Loop calls these in each frame, in this order.
    void StartAndUpdate();
    void LateUpdate();
    void DestroyDoomed();
    void Swap();

    // These call the hooks OnPause, OnFocus and OnQuit.
    void Pause(bool paused);
    void Focus(bool focused);
    void Quit();

    /// Destroys all objects and templates at once.
    void Clear();

private:
    friend class Component;
    friend class SceneObject;

    /// The components whose Update, or LateUpdate, is called in each frame, in the order in which they were enabled.
    struct Roster {
        int Component::* slot;
        std::vector<Component*> members; // null where a component has left

        void Add(Component& component);
        void Remove(Component& component);
        void Call(const char* hookName, void (Component::*hook)());
    };

    void Enlist(Component& component);
    void Dismiss(Component& component);
    void Start();
    void EndDoomed();
    bool End(SceneObject& object);
    void FreeDoomed();
    void RemoveComponents();
    template <class... Args>
    void Tell(const char* hookName, void (Component::*hook)(Args...), Args... args);

    std::unique_ptr<SceneObject> top, shelf; // hidden objects that hold the scene and the templates
    Roster updating{&Component::updateSlot, {}}, lateUpdating{&Component::lateUpdateSlot, {}};
    std::vector<Ref<Component>> starting, removed;
    std::vector<Ref<SceneObject>> doomed;
    std::vector<Component*> switching; // a stack: the components of each activation in progress
    Ref<SceneObject> nextScene;
    std::int32_t lastInstanceId = 0;
};

} // namespace Quarrow::Runtime
