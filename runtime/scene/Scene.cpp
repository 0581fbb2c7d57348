#include "runtime/scene/Scene.h"

#include "runtime/scene/Resources.h"

namespace Quarrow::Runtime {

namespace {
int CountBelow(const SceneObject& object) {
    int count = object.ChildCount();
    for (int index = 0; index < object.ChildCount(); ++index)
        count += CountBelow(object.Child(index));
    return count;
}
} // namespace

Scene::Scene() {
    top = SceneObject::Make();
    top->active = true;
    shelf = SceneObject::Make();
}

Scene::~Scene() = default;

void Scene::Load(std::string_view path) {
    const Ref<SceneObject> scene = Resources::LoadTemplate(path);
    if (!scene)
        throw Exception("There is no scene \"" + std::string(path) + "\"");
    Current().nextScene = scene;
}

int Scene::ObjectCount() {
    return CountBelow(*Current().top);
}

Ref<SceneObject> Scene::CreateTemplate() {
    return shelf->Adopt(SceneObject::Make());
}

void Scene::Roster::Add(Component& component) {
    component.*slot = int(members.size());
    members.push_back(&component);
}

void Scene::Roster::Remove(Component& component) {
    if (component.*slot >= 0)
        members[std::size_t(std::exchange(component.*slot, -1))] = nullptr;
}

/// Closes the gaps on its way. Those who join meanwhile have their turn in the next frame.
void Scene::Roster::Call(const char* hookName, void (Component::*hook)()) {
    const std::size_t count = members.size();
    std::size_t kept = 0;
    for (std::size_t index = 0; index < members.size(); ++index) {
        Component* const component = members[index];
        if (!component)
            continue;
        if (kept != index) {
            members[kept] = component;
            component->*slot = int(kept);
        }
        ++kept;
        if (index < count && component->started)
            component->RunHook(hookName, hook);
    }
    members.resize(kept);
}

void Scene::Enlist(Component& component) {
    if (!component.started)
        starting.emplace_back(component);
    if (component.Type().updates)
        updating.Add(component);
    if (component.Type().lateUpdates)
        lateUpdating.Add(component);
}

void Scene::Dismiss(Component& component) {
    updating.Remove(component);
    lateUpdating.Remove(component);
}

void Scene::Start() {
    for (std::size_t index = 0; index < starting.size(); ++index)
        if (Component* component = starting[index].Get(); component && component->running && !component->started) {
            component->started = true;
            component->RunHook("OnStart", &Component::OnStart);
        }
    starting.clear();
}

void Scene::StartAndUpdate() {
    Start();
    updating.Call("Update", &Component::Update);
}

/// What the updates and routines brought on starts here, so that it isn't drawn before its start.
void Scene::LateUpdate() {
    Start();
    lateUpdating.Call("LateUpdate", &Component::LateUpdate);
}

void Scene::DestroyDoomed() {
    while (!doomed.empty() || !removed.empty()) {
        RemoveComponents();
        EndDoomed();
        FreeDoomed();
    }
}

/// The hooks may doom more, and move objects into trees that have had their turn, so this goes round until none is
/// left. All have run their hooks before the first reference reads as none.
void Scene::EndDoomed() {
    for (bool endedAny = true; std::exchange(endedAny, false);)
        for (std::size_t index = 0; index < doomed.size(); ++index)
            if (SceneObject* object = doomed[index].Get())
                endedAny |= End(*object);
}

/// Parents first: their hooks can still take children to safety. False when the whole tree had ended already.
bool Scene::End(SceneObject& object) {
    bool endedAny = !std::exchange(object.ended, true);
    object.RefreshActive();
    for (std::size_t index = 0; index < object.components.size(); ++index)
        object.components[index]->End();
    for (std::size_t index = 0; index < object.children.size(); ++index)
        endedAny |= End(*object.children[index]);
    return endedAny;
}

void Scene::FreeDoomed() {
    std::vector<Ref<SceneObject>> holders;
    for (const Ref<SceneObject>& object : std::exchange(doomed, {}))
        if (object) {
            SceneObject& holder = *holders.emplace_back(object->Holder());
            std::erase_if(holder.children, [](const auto& child) { return child->ended; });
        }
    for (const Ref<SceneObject>& holder : holders)
        if (holder)
            holder->NotifyChildrenChanged();
}

void Scene::RemoveComponents() {
    for (const Ref<Component>& component : std::exchange(removed, {}))
        if (Component* const leaving = component.Get()) {
            leaving->End();
            std::erase_if(leaving->Object().components, [&](const auto& other) { return other.get() == leaving; });
        }
}

void Scene::Swap() {
    const Ref<SceneObject> scene = std::exchange(nextScene, nullptr);
    if (!scene)
        return;
    for (const auto& root : top->children)
        if (!root->survivesLoads)
            root->Destroy();
    DestroyDoomed();

    const std::unique_ptr<SceneObject> copy = SceneObject::Make();
    scene->CopyInto(*copy);
    const std::vector<Ref<SceneObject>> roots = copy->Children();
    for (auto& root : copy->children)
        top->Adopt(std::move(root));
    // As one activation: when the first hook runs, all of the scene is there and active.
    std::vector<Component*> components;
    for (const Ref<SceneObject>& root : roots)
        if (root->activeSelf)
            root->SpreadActive(true, components);
    for (Component* component : components)
        component->CatchUp();
}

template <class... Args>
void Scene::Tell(const char* hookName, void (Component::*hook)(Args...), Args... args) {
    for (const Ref<Component>& component : FindComponents<Component>())
        if (component->created && component->Object().IsActive())
            component->RunHook(hookName, hook, args...);
}

void Scene::Pause(bool paused) {
    Tell("OnPause", &Component::OnPause, paused);
}

void Scene::Focus(bool focused) {
    Tell("OnFocus", &Component::OnFocus, focused);
}

void Scene::Quit() {
    Tell("OnQuit", &Component::OnQuit);
}

void Scene::Clear() {
    // Nothing that the last hooks make comes to life.
    top->active = false;
    while (top->ChildCount() + shelf->ChildCount() > 0) {
        for (const SceneObject* holder : {top.get(), shelf.get()})
            for (const auto& root : holder->children)
                root->Destroy();
        DestroyDoomed();
    }
    top->active = true;
}

} // namespace Quarrow::Runtime
