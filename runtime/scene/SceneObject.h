// A node of the scene: a transform, ordered children and ordered components.
#pragma once

#include "runtime/scene/Component.h"
#include "runtime/scene/ComponentType.h"
#include "runtime/scene/Transform.h"

#include <span>
#include <string>
#include <string_view>

namespace Quarrow::Runtime {

/// Decides which cameras draw an object. No camera of the game draws Water. Children don't inherit it.
enum class Layer { Default, UI, Snapshot, Water };

/// Whether an object that gets another parent keeps its local values or its place in the world.
enum class Keep { Local, World };
/// Whether a search looks into children that are switched off.
enum class Inactive { Skip, Include };

/// The scene owns every object; others keep a Ref. A plain pointer or reference is valid until the end of the frame.
class SceneObject final : public Transform, public Trackable {
    struct Key {};

public:
    explicit SceneObject(Key) {}
    SceneObject(const SceneObject&) = delete;
    SceneObject& operator=(const SceneObject&) = delete;

    /// Creates an empty object as the last child of the parent, or at the top of the scene if the parent is null.
    static Ref<SceneObject> Create(std::string name, Ref<SceneObject> parent = nullptr);
    /// Makes a deep copy of the object as it is now, with the same name and local values. Fields are copied, and
    /// references inside the tree lead to the copies; all other state starts anew.
    Ref<SceneObject> Instantiate(Ref<SceneObject> parent = nullptr);
    /// Destroys the object and all below it after the frame's late updates. Until then they work as before.
    void Destroy();
    /// Whether Destroy was called on this very object, and not just on one above it.
    bool IsDoomed() const { return doomed; }
    /// Lets an object at the top of the scene stay when another scene is loaded.
    void SetSurvivesLoads(bool value) { survivesLoads = value; }
    bool IsTemplate() const;

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    /// The names from the top of the scene down to this object, with "/" between them.
    std::string Path() const;
    const std::string& Tag() const { return tag; }
    void SetTag(std::string value) { tag = std::move(value); }
    Layer RenderLayer() const { return layer; }
    void SetRenderLayer(Layer value) { layer = value; }
    /// Unique, and higher for every new object.
    std::int32_t InstanceId() const { return instanceId; }

    /// The object's own switch.
    bool ActiveSelf() const { return activeSelf; }
    void SetActive(bool value);
    /// Whether the object and all above it are switched on. Objects of templates are never active.
    bool IsActive() const { return active; }

    /// Null at the top of the scene.
    Ref<SceneObject> Parent() const { return PeekParent(); }
    SceneObject* PeekParent() const { return Holder() && Holder()->Holder() ? Holder() : nullptr; }
    /// Makes the object the last child of another parent. Throws if that parent is below the object. Does nothing once
    /// the object's destruction has begun; parents are destroyed first, so their hooks can still save their children.
    void SetParent(Ref<SceneObject> newParent, Keep keep = Keep::Local);
    /// Also true for the object itself.
    bool IsInside(const SceneObject& ancestor) const;
    int ChildCount() const { return int(children.size()); }
    SceneObject& Child(int index) const { return *children.at(std::size_t(index)); }
    /// Returns a copy of the list, so that children can come and go during a loop over it.
    std::vector<Ref<SceneObject>> Children() const;
    int SiblingIndex() const;
    /// Clamps the index. Later siblings are drawn in front.
    void SetSiblingIndex(int index);
    void MoveToFirst() { SetSiblingIndex(0); }
    void MoveToLast() { SetSiblingIndex(Holder()->ChildCount()); }
    /// Finds the nearest object of this name below this one, active or not. "Row/Label" finds "Label" below "Row".
    Ref<SceneObject> Find(std::string_view path) const;

    template <std::derived_from<Component> T>
    Ref<T> AddComponent() {
        return static_cast<T&>(AddComponent(ComponentType::Of<T>()));
    }
    Component& AddComponent(const ComponentType& type);
    template <class T>
    Ref<T> GetOrAddComponent() {
        const Ref<T> found = GetComponent<T>();
        return found ? found : AddComponent<T>();
    }
    /// Adding a component invalidates the span.
    std::span<const std::unique_ptr<Component>> Components() const { return components; }

    // T is a component's class, one of its bases, or an interface. Searches begin with the object itself.
    template <class T>
    Ref<T> GetComponent() const {
        return First<T>([&](auto visit) { VisitOwn(visit); });
    }
    template <class T>
    std::vector<Ref<T>> GetComponents() const {
        return All<T>([&](auto visit) { VisitOwn(visit); });
    }
    /// Searches depth first.
    template <class T>
    Ref<T> GetComponentInChildren(Inactive inactive = Inactive::Skip) const {
        return First<T>([&](auto visit) { VisitDown(inactive, visit); });
    }
    template <class T>
    std::vector<Ref<T>> GetComponentsInChildren(Inactive inactive = Inactive::Skip) const {
        return All<T>([&](auto visit) { VisitDown(inactive, visit); });
    }
    /// Searches upwards, so that the nearest comes first.
    template <class T>
    Ref<T> GetComponentInParents() const {
        return First<T>([&](auto visit) { VisitUp(visit); });
    }
    template <class T>
    std::vector<Ref<T>> GetComponentsInParents() const {
        return All<T>([&](auto visit) { VisitUp(visit); });
    }

    // Calls the operation of this name (see FieldList::Operation) on every component that has one, and tells whether
    // there was any.
    bool Send(std::string_view operation, std::string_view argument = {});
    bool SendUpwards(std::string_view operation, std::string_view argument = {});
    bool SendDownwards(std::string_view operation, std::string_view argument = {});

private:
    friend class Copies;
    friend class Scene;
    friend class TemplateReader;
    friend class Transform;

    // A visitor returns true to end the walk.
    template <class Visit>
    bool VisitOwn(Visit& visit) const {
        for (const auto& component : components)
            if (visit(*component))
                return true;
        return false;
    }
    template <class Visit>
    bool VisitDown(Inactive inactive, Visit& visit) const {
        if (VisitOwn(visit))
            return true;
        for (const auto& child : children)
            if ((child->activeSelf || inactive == Inactive::Include) && child->VisitDown(inactive, visit))
                return true;
        return false;
    }
    template <class Visit>
    bool VisitUp(Visit& visit) const {
        return VisitOwn(visit) || (Holder() && Holder()->VisitUp(visit));
    }
    template <class T, class Walk>
    static Ref<T> First(Walk walk) {
        Ref<T> found;
        walk([&](Component& component) { return bool(found = Ref<T>(dynamic_cast<T*>(&component), component)); });
        return found;
    }
    template <class T, class Walk>
    static std::vector<Ref<T>> All(Walk walk) {
        std::vector<Ref<T>> found;
        walk([&](Component& component) {
            if (T* match = dynamic_cast<T*>(&component))
                found.emplace_back(match, component);
            return false;
        });
        return found;
    }

    /// The parent, or the hidden object that holds the scene or the templates.
    SceneObject* Holder() const { return static_cast<SceneObject*>(parent); }
    static SceneObject& HolderFor(const Ref<SceneObject>& parent);
    static std::unique_ptr<SceneObject> Make();
    SceneObject& Adopt(std::unique_ptr<SceneObject> child);
    std::unique_ptr<SceneObject> Release();
    Component& Attach(const ComponentType& type);
    void CopyInto(SceneObject& empty);
    void CopyTreeInto(SceneObject& empty);
    void CopyFields();
    void ForgetCopies();
    void RefreshActive();
    void SpreadActive(bool value, std::vector<Component*>& affected);
    void NotifyOwnResize();
    void SpreadResized();
    void Notify(const char* hookName, void (Component::*hook)());
    void NotifyDownwards(const char* hookName, void (Component::*hook)());
    void NotifyChildrenChanged();

    std::string name, tag;
    std::vector<std::unique_ptr<SceneObject>> children;
    std::vector<std::unique_ptr<Component>> components;
    SceneObject* copy = nullptr; // its counterpart, while its tree is being copied
    std::int32_t instanceId = 0;
    Layer layer = Layer::Default;
    bool activeSelf = true, active = false, doomed = false, ended = false, survivesLoads = false;
};

/// Copies the component's object with all below it, and returns the copy of the component.
template <std::derived_from<Component> T>
Ref<T> Instantiate(const Ref<T>& original, Ref<SceneObject> parent = nullptr) {
    std::size_t index = 0;
    while (original->Object().Components()[index].get() != original.Get())
        ++index;
    return static_cast<T&>(*original->Object().Instantiate(parent)->Components()[index]);
}

} // namespace Quarrow::Runtime
