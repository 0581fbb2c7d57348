// Finds authored files by their paths without the extension, and loads each of them once.
#pragma once

#include "base/Ref.h"
#include "runtime/content/AssetBundle.h"
#include "runtime/core/Markup.h"
#include "runtime/core/Service.h"

#include <filesystem>
#include <functional>
#include <map>
#include <typeindex>

namespace Quarrow::Runtime {

class SceneObject;

/// A load that ends in a later frame. A routine can wait for it.
template <class Result>
class Loading {
public:
    bool IsDone() const { return state->done; }
    /// Null until the load is done, and also if the resource is missing or broken.
    const Result& Value() const { return state->result; }

private:
    friend class Resources;
    struct State {
        bool done = false;
        Result result;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};

/// Loading a missing resource returns null; loading a broken one throws.
class Resources : public Service<Resources> {
public:
    /// If several folders have a file of the same name, the first folder's file counts.
    explicit Resources(std::vector<std::filesystem::path> folders) : folders(std::move(folders)) {}

    /// All callers get the same object. T needs a `static std::shared_ptr<T> Load(const std::string& path)`.
    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        using Plain = std::remove_const_t<T>;
        return std::static_pointer_cast<Plain>(Current().Cached(
            typeid(Plain), path, [](const std::string& name) -> std::shared_ptr<void> { return Plain::Load(name); }));
    }
    /// Like Load, but throws if the resource is missing.
    template <class T>
    static std::shared_ptr<T> Require(std::string_view path) {
        std::shared_ptr<T> resource = Load<T>(path);
        if (!resource)
            throw Exception("There is no resource \"" + std::string(path) + "\"");
        return resource;
    }
    /// Frees the resources of this type that nobody else holds, and returns their paths. The next call for one loads it
    /// again.
    template <class T>
    static std::vector<std::string> UnloadUnused() {
        std::vector<std::string> paths;
        std::erase_if(Current().loaded[typeid(T)], [&](const auto& entry) {
            const bool isUnused = entry.second.use_count() == 1;
            if (isUnused)
                paths.push_back(entry.first);
            return isUnused;
        });
        return paths;
    }
    /// Returns the root of a template: a tree of objects that never runs, but is read and copied. See TemplateReader.h.
    static Ref<SceneObject> LoadTemplate(std::string_view path);
    /// Whether the object belongs to a template that is still being read: it can be referred to, but not copied yet.
    static bool IsBeingRead(const SceneObject& object);

    template <class T>
    static Loading<std::shared_ptr<T>> LoadAsync(std::string path) {
        return Later<std::shared_ptr<T>>([path] { return Load<T>(path); });
    }
    static Loading<Ref<SceneObject>> LoadTemplateAsync(std::string path);
    /// Destroys the templates whose paths begin like this. The next call for one loads it again.
    static void UnloadTemplates(std::string_view start);

    /// From now on, the bundle's assets are found by their AssetBundle::Place.
    static void Mount(std::shared_ptr<const AssetBundle> bundle);
    /// Destroys the templates that came from the bundle, and forgets its other assets.
    static void Unmount(const AssetBundle& bundle);

    // For the Load functions of resource types. Names include the extension here. A path that leads out of the resource
    // folders finds nothing.
    /// The name of a file without its extension: its path in the folder of its kind, unless it comes from a bundle.
    static std::string NameOf(std::string_view folderOfKind, std::string_view path);
    /// Only finds files of the resource folders.
    static std::optional<std::filesystem::path> FindFile(std::string_view name);
    static std::optional<std::string> ReadFile(std::string_view name);
    static std::optional<Markup> ReadMarkup(std::string_view name);
    /// The sorted paths of all files in a folder and below it that end in `ending`, without that ending.
    static std::vector<std::string> List(std::string_view folder, std::string_view ending);

    void FinishLoads();

private:
    using Loader = std::shared_ptr<void> (*)(const std::string&);
    std::shared_ptr<void> Cached(std::type_index type, std::string_view path, Loader load);
    void UnloadTemplatesIf(const std::function<bool(const std::string& path)>& test);

    template <class Result, class Work>
    static Loading<Result> Later(Work work) {
        Loading<Result> loading;
        Current().pending.push_back([state = loading.state, work] {
            state->done = true;
            state->result = work();
        });
        return loading;
    }

    std::vector<std::filesystem::path> folders;
    std::vector<std::shared_ptr<const AssetBundle>> bundles;
    std::map<std::type_index, std::map<std::string, std::shared_ptr<void>, std::less<>>> loaded;
    std::map<std::string, Ref<SceneObject>, std::less<>> templates;
    std::vector<Ref<SceneObject>> beingRead;
    std::vector<std::function<void()>> pending;
};

} // namespace Quarrow::Runtime
