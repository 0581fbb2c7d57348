// A node of the scene: a place, ordered children and ordered components.
#pragma once

#include "runtime/scene/Component.h"
#include "runtime/scene/ComponentType.h"
#include "runtime/scene/Transform.h"

#include <span>
#include <string>
#include <string_view>

namespace Quarrow::Runtime {

/// Which cameras draw an object. It is each object's own, not its children's.
enum class Layer { Default, UI, Snapshot, Water };
constexpr std::string_view NamesOf(Layer) {
    return "Default UI Snapshot Water";
}

/// What stays as it is when an object gets another parent.
enum class Keep { Local, World };
/// Whether a search looks into children that are switched off.
enum class Inactive { Skip, Include };

/// The scene owns every object; others keep a Ref. A plain pointer or reference holds until the end of the frame.
class SceneObject final : public Transform, public Trackable {
    struct Key {};

public:
    explicit SceneObject(Key) {}
    SceneObject(const SceneObject&) = delete;
    SceneObject& operator=(const SceneObject&) = delete;

    /// An empty object, the last child of the parent or at the top of the scene.
    static Ref<SceneObject> Create(std::string name, Ref<SceneObject> parent = nullptr);
    /// A deep copy of the tree as it is now, under the same name and with its local values. Fields are copied, and
    /// those that refer into the tree refer into the copy; everything else starts anew.
    Ref<SceneObject> Instantiate(Ref<SceneObject> parent = nullptr);
    /// Takes effect, for all below it too, after the frame's late updates. Until then the object works as before.
    void Destroy();
    /// Destroy was called for this very object.
    bool IsDoomed() const { return doomed; }
    /// Lets an object at the top of the scene stay when another scene is loaded.
    void SetSurvivesLoads(bool value) { survivesLoads = value; }
    bool IsTemplate() const;

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    /// The names from the top down, with "/" between them.
    std::string Path() const;
    const std::string& Tag() const { return tag; }
    void SetTag(std::string value) { tag = std::move(value); }
    Layer RenderLayer() const { return layer; }
    void SetRenderLayer(Layer value) { layer = value; }
    /// Higher for every new object.
    std::int32_t InstanceId() const { return instanceId; }

    /// The object's own switch.
    bool ActiveSelf() const { return activeSelf; }
    void SetActive(bool value);
    /// It and all above it are switched on. Templates never are.
    bool IsActive() const { return active; }

    /// None at the top of the scene.
    Ref<SceneObject> Parent() const { return PeekParent(); }
    SceneObject* PeekParent() const { return Holder() && Holder()->Holder() ? Holder() : nullptr; }
    /// Makes it the last child of another parent. Throws for a parent that is below it. Does nothing once its
    /// destruction has begun: only a hook of an object above it can still take it to safety.
    void SetParent(Ref<SceneObject> newParent, Keep keep = Keep::Local);
    /// Also true for the object itself.
    bool IsInside(const SceneObject& ancestor) const;
    int ChildCount() const { return int(children.size()); }
    SceneObject& Child(int index) const { return *children.at(std::size_t(index)); }
    /// A list of its own, which holds while children come and go.
    std::vector<Ref<SceneObject>> Children() const;
    int SiblingIndex() const;
    /// Later siblings are drawn in front. An index beyond the ends counts as that end.
    void SetSiblingIndex(int index);
    void MoveToFirst() { SetSiblingIndex(0); }
    void MoveToLast() { SetSiblingIndex(Holder()->ChildCount()); }
    void DetachChildren();
    /// The nearest object of this name below, active or not. "Row/Label" looks for "Label" below "Row".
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
    /// Adding a component ends the life of this view.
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
    /// Depth first.
    template <class T>
    Ref<T> GetComponentInChildren(Inactive inactive = Inactive::Skip) const {
        return First<T>([&](auto visit) { VisitDown(inactive, visit); });
    }
    template <class T>
    std::vector<Ref<T>> GetComponentsInChildren(Inactive inactive = Inactive::Skip) const {
        return All<T>([&](auto visit) { VisitDown(inactive, visit); });
    }
    /// Nearest first.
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

    /// The parent, or the hidden object that holds the top of the scene or the templates.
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
    SceneObject* copy = nullptr; // while its tree is being copied
    std::int32_t instanceId = 0;
    Layer layer = Layer::Default;
    bool activeSelf = true, active = false, doomed = false, ended = false, survivesLoads = false;
};

/// Copies the component's object, and gives the same component of the copy.
template <std::derived_from<Component> T>
Ref<T> Instantiate(const Ref<T>& original, Ref<SceneObject> parent = nullptr) {
    std::size_t index = 0;
    while (original->Object().Components()[index].get() != original.Get())
        ++index;
    return static_cast<T&>(*original->Object().Instantiate(parent)->Components()[index]);
}

} // namespace Quarrow::Runtime
