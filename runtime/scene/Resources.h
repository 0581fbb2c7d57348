// Everything authored, found by its path without the file's ending and loaded once.
#pragma once

#include "base/Ref.h"
#include "runtime/core/Markup.h"
#include "runtime/core/Service.h"

#include <filesystem>
#include <functional>
#include <map>
#include <typeindex>

namespace Quarrow::Runtime {

class SceneObject;

/// A load that ends with a later frame. A routine can wait for it.
template <class Result>
class Loading {
public:
    bool IsDone() const { return state->done; }
    /// None until it is done, and when the resource is missing or broken.
    const Result& Value() const { return state->result; }

private:
    friend class Resources;
    struct State {
        bool done = false;
        Result result;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
};

/// What is missing gives none; what is there but broken throws.
class Resources : public Service<Resources> {
public:
    /// The first folder that has a file gives it.
    explicit Resources(std::vector<std::filesystem::path> folders) : folders(std::move(folders)) {}

    /// A type is a resource when it has `static std::shared_ptr<T> Load(const std::string& path)`. Everybody gets the
    /// same object.
    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        using Plain = std::remove_const_t<T>;
        return std::static_pointer_cast<Plain>(Current().Cached(
            typeid(Plain), path, [](const std::string& name) -> std::shared_ptr<void> { return Plain::Load(name); }));
    }
    /// As Load, but a missing resource throws.
    template <class T>
    static std::shared_ptr<T> Require(std::string_view path) {
        std::shared_ptr<T> resource = Load<T>(path);
        if (!resource)
            throw Exception("There is no resource \"" + std::string(path) + "\"");
        return resource;
    }
    /// Forgets those of this type that nobody holds. They are loaded anew when they are next asked for.
    template <class T>
    static void UnloadUnused() {
        std::erase_if(Current().loaded[typeid(T)], [](const auto& entry) { return entry.second.use_count() == 1; });
    }
    /// The root of a tree of objects that never runs: to be read and copied. See TemplateReader.h.
    static Ref<SceneObject> LoadTemplate(std::string_view path);
    /// It is part of a template whose fields aren't all read yet: it can be referred to, but not copied.
    static bool IsBeingRead(const SceneObject& object);

    template <class T>
    static Loading<std::shared_ptr<T>> LoadAsync(std::string path) {
        return Later<std::shared_ptr<T>>([path] { return Load<T>(path); });
    }
    static Loading<Ref<SceneObject>> LoadTemplateAsync(std::string path);

    // For those who load a kind of resource. These names have their ending. None leads out of the folders.
    static std::optional<std::filesystem::path> FindFile(std::string_view name);
    static std::optional<std::string> ReadFile(std::string_view name);
    static std::optional<Markup> ReadMarkup(std::string_view name);
    /// The paths of the files with this ending in and below a folder, sorted.
    static std::vector<std::string> List(std::string_view folder, std::string_view ending);

    void FinishLoads();

private:
    using Loader = std::shared_ptr<void> (*)(const std::string&);
    std::shared_ptr<void> Cached(std::type_index type, std::string_view path, Loader load);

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
    std::map<std::type_index, std::map<std::string, std::shared_ptr<void>, std::less<>>> loaded;
    std::map<std::string, Ref<SceneObject>, std::less<>> templates;
    std::vector<Ref<SceneObject>> beingRead;
    std::vector<std::function<void()>> pending;
};

} // namespace Quarrow::Runtime
