// The types as which an asset can be loaded: a template (SceneObject), a component of a template's root, or any
// resource.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Resources.h"
#include "runtime/scene/SceneObject.h"

#include <any>

namespace Quarrow::Vexa {

template <class T>
using AssetHandle = std::conditional_t<std::derived_from<T, Trackable>, Ref<T>, std::shared_ptr<T>>;

/// The asset as a T, or null if it is of another type.
template <class T>
AssetHandle<T> AssetAs(const std::any& asset) {
    const auto* handle = std::any_cast<AssetHandle<T>>(&asset);
    return handle ? *handle : nullptr;
}

/// A load that ends in a later frame. A routine can wait for it.
class AssetLoad {
public:
    template <class Result, class Pick>
    AssetLoad(Loading<Result> loading, Pick pick)
        : isDone([loading] { return loading.IsDone(); }), value([loading, pick] { return pick(loading.Value()); }) {}

    bool IsDone() const { return isDone(); }
    std::any Value() const { return value(); }

private:
    std::function<bool()> isDone;
    std::function<std::any()> value;
};

/// One of these types as a value. Its functions load an AssetHandle, which is null for a missing asset.
struct AssetKind {
    const std::type_info& type;
    std::any (*load)(const std::string& path);
    AssetLoad (*startLoad)(const std::string& path);

    template <class T>
    static AssetKind Of() {
        using Path = const std::string&;
        if constexpr (std::derived_from<T, Trackable>)
            return {typeid(T), [](Path path) { return FromTemplate<T>(Resources::LoadTemplate(path)); },
                    [](Path path) { return AssetLoad(Resources::LoadTemplateAsync(path), &FromTemplate<T>); }};
        else
            return {typeid(T), [](Path path) { return std::any(Resources::Load<T>(path)); },
                    [](Path path) { return AssetLoad(Resources::LoadAsync<T>(path), std::identity()); }};
    }

private:
    template <class T>
    static std::any FromTemplate(const Ref<SceneObject>& root) {
        if constexpr (std::same_as<T, SceneObject>)
            return root;
        else
            return root ? root->GetComponent<T>() : nullptr;
    }
};

} // namespace Quarrow::Vexa
