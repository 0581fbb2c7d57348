/*
 * Keeps the tree of objects: makes and deep-copies nodes, moves them between holders, switches
 * them on and off, and tells components about it. Ownership runs down through the children lists,
 * while parent points back up, to a hidden holder for objects at the top. A new or moved node is
 * first linked into its holder's list; then RefreshActive derives its active flag from its own
 * switch and the holder's, and the change is announced last. Destroy merely queues the object in
 * the Scene.
 */
#include "runtime/scene/SceneObject.h"

#include "runtime/core/Log.h"
#include "runtime/scene/FieldList.h"
#include "runtime/scene/Scene.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

/// Breadth first, so that the nearest wins.
SceneObject* FindBelow(const SceneObject& start, std::string_view name) {
    std::vector<const SceneObject*> queue{&start};
    for (std::size_t next = 0; next < queue.size(); ++next)
        for (int index = 0; index < queue[next]->ChildCount(); ++index) {
            SceneObject& child = queue[next]->Child(index);
            if (child.Name() == name)
                return &child;
            queue.push_back(&child);
        }
    return nullptr;
}

bool SendTo(const std::vector<Ref<Component>>& receivers, std::string_view operation, std::string_view argument) {
    bool received = false;
    for (const Ref<Component>& receiver : receivers) {
        const FieldList& fields = receiver->Type().Fields();
        received |= fields.HasOperation(operation);
        Guarded(operation, [&] { fields.Invoke(*receiver, operation, argument); });
    }
    return received;
}

} // namespace

std::unique_ptr<SceneObject> SceneObject::Make() {
    auto object = std::make_unique<SceneObject>(Key());
    object->instanceId = ++Scene::Current().lastInstanceId;
    return object;
}

SceneObject& SceneObject::HolderFor(const Ref<SceneObject>& parent) {
    // A Ref to a destroyed object takes the same branch as a live one; just a null Ref stands for
    // the top of the scene.
    return parent || parent.IsDestroyed() ? *parent : *Scene::Current().top;
}

Ref<SceneObject> SceneObject::Create(std::string name, Ref<SceneObject> parent) {
    SceneObject& holder = HolderFor(parent);
    SceneObject& object = holder.Adopt(Make());
    object.name = std::move(name);
    object.RefreshActive();
    holder.NotifyChildrenChanged();
    return object;
}

Ref<SceneObject> SceneObject::Instantiate(Ref<SceneObject> parent) {
    SceneObject& holder = HolderFor(parent);
    std::unique_ptr<SceneObject> made = Make();
    // Filled while still detached: if the parent lies inside this object, adopting first would
    // make the copy part of the tree being walked. RefreshActive follows once the fields are in
    // place.
    CopyInto(*made);
    SceneObject& object = holder.Adopt(std::move(made));
    object.RefreshActive();
    holder.NotifyChildrenChanged();
    return object;
}

// Three passes: every node and component gets its counterpart, then the fields are copied while
// the copy pointers lead from each original to its counterpart, then the pointers are cleared. A
// single pass would meet references to objects not yet made.
void SceneObject::CopyInto(SceneObject& empty) {
    CopyTreeInto(empty);
    CopyFields();
    ForgetCopies();
}

void SceneObject::CopyTreeInto(SceneObject& empty) {
    copy = &empty;
    // The Transform assignment overwrites the parent link too, so it is set aside and put back.
    Transform* const emptysParent = empty.parent;
    static_cast<Transform&>(empty) = *this;
    empty.parent = emptysParent;
    empty.driver = nullptr;
    empty.name = name;
    empty.tag = tag;
    empty.layer = layer;
    empty.activeSelf = activeSelf;

    empty.components.reserve(components.size());
    // Keeps the original order, since the free function Instantiate finds the copied component by
    // its index.
    for (const auto& component : components) {
        component->copy = &empty.Attach(component->Type());
        component->copy->enabled = component->enabled;
    }
    empty.children.reserve(children.size());
    for (const auto& child : children)
        child->CopyTreeInto(empty.Adopt(Make()));
}

void SceneObject::CopyFields() {
    for (const auto& component : components)
        component->Type().Fields().Copy(component.get(), component->copy);
    for (const auto& child : children)
        child->CopyFields();
}

void SceneObject::ForgetCopies() {
    copy = nullptr;
    for (const auto& component : components)
        component->copy = nullptr;
    for (const auto& child : children)
        child->ForgetCopies();
}

void SceneObject::Destroy() {
    if (!std::exchange(doomed, true))
        Scene::Current().doomed.emplace_back(this);
}

bool SceneObject::IsTemplate() const {
    return IsInside(*Scene::Current().shelf);
}

std::string SceneObject::Path() const {
    return PeekParent() ? PeekParent()->Path() + "/" + name : name;
}

void SceneObject::SetActive(bool value) {
    if (std::exchange(activeSelf, value) == value)
        return;
    RefreshActive();
    Holder()->NotifyChildrenChanged();
}

/// The whole tree has its new state before the first hook runs.
void SceneObject::RefreshActive() {
    const bool value = activeSelf && !ended && Holder()->active;
    if (value == active)
        return;
    // Hooks run below may switch other objects, which puts their components on top of this same
    // stack. The bounds are therefore fixed as indexes, and each call cuts the stack back to where
    // it began: with three entries here at 0 to 2, a nested call with two uses 3 and 4, then
    // leaves three.
    std::vector<Component*>& switching = Scene::Current().switching;
    const std::size_t first = switching.size();
    SpreadActive(value, switching);
    const std::size_t end = switching.size();
    for (std::size_t index = first; !value && index < end; ++index)
        switching[index]->StopRoutines();
    for (std::size_t index = first; index < end; ++index)
        switching[index]->CatchUp();
    switching.resize(first);
}

void SceneObject::SpreadActive(bool value, std::vector<Component*>& affected) {
    active = value;
    for (const auto& component : components)
        affected.push_back(component.get());
    // A child with its own switch off stays inactive whatever happens above it, so its whole
    // branch is left out.
    for (const auto& child : children)
        if (child->activeSelf && !child->ended)
            child->SpreadActive(value, affected);
}

SceneObject& SceneObject::Adopt(std::unique_ptr<SceneObject> child) {
    child->parent = this;
    return *children.emplace_back(std::move(child));
}

// Afterwards parent still points to the old holder: Adopt replaces it, while SetSiblingIndex
// relies on it staying. The caller must keep the result, or the object is destroyed.
std::unique_ptr<SceneObject> SceneObject::Release() {
    auto& siblings = Holder()->children;
    const auto place = siblings.begin() + SiblingIndex();
    std::unique_ptr<SceneObject> self = std::move(*place);
    siblings.erase(place);
    return self;
}

void SceneObject::SetParent(Ref<SceneObject> newParent, Keep keep) {
    SceneObject& holder = HolderFor(newParent);
    if (ended || &holder == Holder())
        return;
    NotifyDownwards("OnParentChanging", &Component::OnParentChanging);
    // Checked after the hooks, as these can still rearrange the tree. In a cycle the objects would
    // own each other, cut off from the scene.
    if (holder.IsInside(*this))
        throw Exception(Path() + " can't become a child of " + holder.Path());

    SceneObject& oldHolder = *Holder();
    const Vector2 size = Size();
    const Pose world = keep == Keep::World ? Pose{Position(), Rotation(), Scale()} : Pose();
    holder.Adopt(Release());
    if (keep == Keep::World) {
        SetPosition(world.position);
        SetRotation(world.rotation);
        SetScale(world.scale);
        // The new parent can change the size of an object whose anchors lie apart. If 100 became
        // 160, this takes 60 off sizeDelta, and the size is 100 again.
        sizeDelta += size - Size();
    }

    RefreshActive();
    NotifyDownwards("OnParentChanged", &Component::OnParentChanged);
    if (Size() != size)
        SpreadResized();
    oldHolder.NotifyChildrenChanged();
    holder.NotifyChildrenChanged();
}

bool SceneObject::IsInside(const SceneObject& ancestor) const {
    return this == &ancestor || (Holder() && Holder()->IsInside(ancestor));
}

std::vector<Ref<SceneObject>> SceneObject::Children() const {
    std::vector<Ref<SceneObject>> list;
    list.reserve(children.size());
    for (const auto& child : children)
        list.emplace_back(*child);
    return list;
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = Holder()->children;
    // From the back, where a pool keeps the object that it hands out next.
    const auto found =
        std::find_if(siblings.rbegin(), siblings.rend(), [&](auto& other) { return other.get() == this; });
    return int(siblings.rend() - found) - 1;
}

void SceneObject::SetSiblingIndex(int index) {
    SceneObject& holder = *Holder();
    // The index is the place in the finished list. In A B C D, moving A to 2 removes it first and
    // gives B C A D; 4 is clamped to 3, the end of the three that remain.
    index = std::clamp(index, 0, holder.ChildCount() - 1);
    if (index == SiblingIndex())
        return;
    std::unique_ptr<SceneObject> self = Release();
    holder.children.insert(holder.children.begin() + index, std::move(self));
    holder.NotifyChildrenChanged();
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
    SceneObject* found = nullptr;
    // Each step starts from the match before it and never goes back: if the nearest Row has no
    // Label, the result is null even when another Row has one.
    for (const std::string_view step : Split(path, "/"))
        if (!(found = FindBelow(found ? *found : *this, step)))
            break;
    return found;
}

Component& SceneObject::Attach(const ComponentType& type) {
    Component& component = *components.emplace_back(type.make());
    component.object = this;
    component.type = &type;
    return component;
}

Component& SceneObject::AddComponent(const ComponentType& type) {
    Component& component = Attach(type);
    component.CatchUp();
    return component;
}

bool SceneObject::Send(std::string_view operation, std::string_view argument) {
    // The receivers are gathered before the first call, so components added by an operation aren't
    // called.
    return SendTo(GetComponents<Component>(), operation, argument);
}

bool SceneObject::SendUpwards(std::string_view operation, std::string_view argument) {
    return SendTo(GetComponentsInParents<Component>(), operation, argument);
}

bool SceneObject::SendDownwards(std::string_view operation, std::string_view argument) {
    return SendTo(GetComponentsInChildren<Component>(), operation, argument);
}

// Hooks may add and take away children and components, so these walks count instead of holding iterators.

void SceneObject::Notify(const char* hookName, void (Component::*hook)()) {
    for (std::size_t index = 0; index < components.size(); ++index)
        if (components[index]->running)
            components[index]->RunHook(hookName, hook);
}

void SceneObject::NotifyDownwards(const char* hookName, void (Component::*hook)()) {
    if (!active)
        return;
    Notify(hookName, hook);
    for (std::size_t index = 0; index < children.size(); ++index)
        children[index]->NotifyDownwards(hookName, hook);
}

void SceneObject::NotifyOwnResize() {
    SpreadResized();
    if (active && Holder())
        Holder()->Notify("OnChildResized", &Component::OnChildResized);
}

void SceneObject::SpreadResized() {
    if (!active)
        return;
    Notify("OnResized", &Component::OnResized);
    for (std::size_t index = 0; index < children.size(); ++index) {
        SceneObject& child = *children[index];
        // A child whose anchors coincide keeps its size when this one changes, so its branch isn't
        // told of a resize. It still hears OnParentResized, after its own branch is done.
        if (child.anchorMin != child.anchorMax && !child.driver)
            child.SpreadResized();
        child.Notify("OnParentResized", &Component::OnParentResized);
    }
}

void SceneObject::NotifyChildrenChanged() {
    Notify("OnChildrenChanged", &Component::OnChildrenChanged);
}

} // namespace Quarrow::Runtime
