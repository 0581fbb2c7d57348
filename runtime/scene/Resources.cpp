/*
 * Turns names into file contents, shared resources and template trees, and remembers the latter
 * two until they are unloaded. Names that begin with the bundle root are looked up in the mounted
 * bundles, others in the resource folders. Templates are read through ReadMarkup and ReadFile and
 * built under the current Scene, which must therefore exist; other types load themselves through
 * Cached. Asynchronous loads wait in a queue until FinishLoads runs them.
 */
#include "runtime/scene/Resources.h"

#include "runtime/core/Log.h"
#include "runtime/device/Files.h"
#include "runtime/scene/Scene.h"
#include "runtime/scene/TemplateReader.h"

#include <set>

namespace Quarrow::Runtime {

namespace fs = std::filesystem;

namespace {
/// Some names come from the configuration, and so from a server.
bool StaysInside(const fs::path& name) {
    // Compares whole parts of the path: "a/../b" is refused although it would end up inside, while
    // "a..b" passes.
    return name.is_relative() && std::find(name.begin(), name.end(), "..") == name.end();
}

bool IsFromBundle(std::string_view path) {
    return path.starts_with(AssetBundle::root);
}
} // namespace

Ref<SceneObject> Resources::LoadTemplate(std::string_view path) {
    auto& templates = Current().templates;
    // An entry can outlive its object, since Scene::Clear destroys templates too. Its reference is
    // then null and the template is read again.
    if (const auto found = templates.find(path); found != templates.end() && found->second)
        return found->second;
    const std::optional<Markup> markup = ReadMarkup(std::string(path) + ".xml");
    if (!markup)
        return nullptr;

    // Known before it is read, so that templates can refer to each other.
    const Ref<SceneObject> root = templates[std::string(path)] = Scene::Current().CreateTemplate();
    root->SetName(fs::path(path).filename());
    // Loads can nest when one template needs another, so this works as a stack: each call removes
    // the root that it added.
    Current().beingRead.push_back(root);
    try {
        ReadTemplate(*markup, *root);
    } catch (...) {
        Current().beingRead.pop_back();
        // A half-read tree must not be found by the next call, which starts afresh.
        root->Destroy();
        templates.erase(std::string(path));
        throw;
    }
    Current().beingRead.pop_back();
    return root;
}

bool Resources::IsBeingRead(const SceneObject& object) {
    return std::ranges::any_of(Current().beingRead, [&](const auto& root) { return object.IsInside(*root); });
}

Loading<Ref<SceneObject>> Resources::LoadTemplateAsync(std::string path) {
    return Later<Ref<SceneObject>>([path] { return LoadTemplate(path); });
}

void Resources::UnloadTemplates(std::string_view start) {
    Current().UnloadTemplatesIf([&](const std::string& path) { return path.starts_with(start); });
}

void Resources::UnloadTemplatesIf(const std::function<bool(const std::string& path)>& test) {
    std::erase_if(templates, [&](const auto& entry) {
        const bool isGone = test(entry.first);
        if (isGone && entry.second)
            entry.second->Destroy();
        return isGone;
    });
}

void Resources::Mount(std::shared_ptr<const AssetBundle> bundle) {
    Current().bundles.push_back(std::move(bundle));
}

// The bundle is released last, because HasAsset is still needed and the list may hold its last
// owner. Resources in use elsewhere live on with their holders.
void Resources::Unmount(const AssetBundle& bundle) {
    Resources& own = Current();
    for (auto& [type, resources] : own.loaded)
        std::erase_if(resources, [&](const auto& entry) { return bundle.HasAsset(entry.first); });
    own.UnloadTemplatesIf([&](const std::string& path) { return bundle.HasAsset(path); });
    std::erase_if(own.bundles, [&](const auto& mounted) { return mounted.get() == &bundle; });
}

// The folder needs its own slash at the end: "images/" and "ui/Logo" give "images/ui/Logo".
std::string Resources::NameOf(std::string_view folderOfKind, std::string_view path) {
    return IsFromBundle(path) ? std::string(path) : std::string(folderOfKind).append(path);
}

std::optional<fs::path> Resources::FindFile(std::string_view name) {
    std::error_code ignored;
    if (StaysInside(name))
        for (const fs::path& folder : Current().folders)
            if (fs::is_regular_file(folder / name, ignored))
                return folder / name;
    return std::nullopt;
}

// Nothing is returned for a missing file, but one that exists and can't be read throws. A bundle
// name is not tried in the folders, and the bundle mounted first wins.
std::optional<std::string> Resources::ReadFile(std::string_view name) {
    if (IsFromBundle(name)) {
        for (const auto& bundle : Current().bundles)
            if (const std::string* content = bundle->Find(name))
                return *content;
        return std::nullopt;
    }
    const std::optional<fs::path> path = FindFile(name);
    if (!path)
        return std::nullopt;
    std::optional<std::string> content = Runtime::ReadFile(*path);
    if (!content)
        throw Exception("Can't read " + path->string());
    return content;
}

std::optional<Markup> Resources::ReadMarkup(std::string_view name) {
    const std::optional<std::string> xml = ReadFile(name);
    return xml ? std::optional(Markup::Parse(*xml, name)) : std::nullopt;
}

std::vector<std::string> Resources::List(std::string_view folder, std::string_view ending) {
    // The set sorts the paths and merges those that occur in several folders.
    std::set<std::string> paths;
    std::error_code missing;
    if (StaysInside(folder))
        for (const fs::path& root : Current().folders)
            for (const fs::directory_entry& entry : fs::recursive_directory_iterator(root / folder, missing))
                if (const std::string name = entry.path().lexically_relative(root); name.ends_with(ending))
                    paths.insert(name.substr(0, name.size() - ending.size()));
    return {paths.begin(), paths.end()};
}

void Resources::FinishLoads() {
    // The queue is emptied first, so loads requested by these loads wait for the next call.
    for (const auto& load : std::exchange(pending, {}))
        Guarded("loading a resource", load);
}

// Null is not stored, so a missing resource is looked for again next time. The reference to the
// inner map stays valid while `load` loads further resources, because std::map doesn't move its
// entries.
std::shared_ptr<void> Resources::Cached(std::type_index type, std::string_view path, Loader load) {
    auto& ofType = loaded[type];
    if (const auto found = ofType.find(path); found != ofType.end())
        return found->second;
    std::shared_ptr<void> resource = load(std::string(path));
    if (resource)
        ofType.emplace(path, resource);
    return resource;
}

} // namespace Quarrow::Runtime
