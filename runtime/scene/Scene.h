// The owner of all objects, which leads their components through a frame.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Runtime {

class Scene : public Service<Scene> {
public:
    Scene();
    ~Scene();

    /// At the end of the frame, and in one step, destroys the objects that don't survive loads and puts the children of
    /// this template's root at the top of the scene. Throws at once when there is no such template.
    /// A survivor that is to go with the scene, and no earlier, calls SetSurvivesLoads(false) in place of Destroy.
    static void Load(std::string_view path);
    static bool IsLoading() { return bool(Current().nextScene); }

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
    /// Without the templates.
    static int ObjectCount();

    /// An empty object that never runs.
    Ref<SceneObject> CreateTemplate();

    // The steps of a frame.
    void StartAndUpdate();
    void LateUpdate();
    void DestroyDoomed();
    void Swap();

    // What the host tells the game.
    void Pause(bool paused);
    void Focus(bool focused);
    void Quit();

    /// Destroys everything, at once.
    void Clear();

private:
    friend class Component;
    friend class SceneObject;

    /// The components that get one of the hooks of a frame, in the order in which they were enabled.
    struct Roster {
        int Component::* slot;
        std::vector<Component*> members; // null where one has left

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

    std::unique_ptr<SceneObject> top, shelf; // hold the scene and the templates
    Roster updating{&Component::updateSlot, {}}, lateUpdating{&Component::lateUpdateSlot, {}};
    std::vector<Ref<Component>> starting, removed;
    std::vector<Ref<SceneObject>> doomed;
    std::vector<Component*> switching; // a stack: those of each activation that is under way
    Ref<SceneObject> nextScene;
    std::int32_t lastInstanceId = 0;
};

} // namespace Quarrow::Runtime
