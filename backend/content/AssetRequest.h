// An asset of a content bundle, shared by all who ask the BundleManager for it.
#pragma once

#include "backend/content/AssetKind.h"
#include "backend/content/BundleRequest.h"

#include <cstdint>

namespace VEXA::Config {
enum class AssetType : std::int32_t;
}

namespace Quarrow::Vexa {

class BundleManager;

/// The asset stays loaded because of the reference count, not because of pointers to the request.
class AssetRequestBase : public std::enable_shared_from_this<AssetRequestBase> {
public:
    /// The asset's own bundle comes last, after the bundles that it depends on.
    using Bundles = std::vector<std::shared_ptr<const BundleRequest>>;

    struct Order {
        Bundles bundles;
        std::string assetPath;
        Config::AssetType assetType;
        AssetKind kind;
    };

    static std::string MakeIdentifierKey(const Order& order);

    AssetRequestBase(Order order, Ref<BundleManager> bundleManager);
    virtual ~AssetRequestBase() = default;

    const std::string& IdentifierKey() const { return identifierKey; }
    const std::string& AssetPath() const { return order.assetPath; }
    /// The type decides which cache the asset goes to.
    Config::AssetType AssetType() const { return order.assetType; }
    const AssetKind& Kind() const { return order.kind; }
    /// An AssetHandle of the request's kind, or empty until the request is done.
    const std::any& Value() const { return value; }
    /// Whether the asset has been loaded, or dropped because nobody held it.
    bool Done() const { return state == State::Done; }

    /// The number of holders, including a cache.
    int ReferenceCount() const { return referenceCount; }
    void Retain() { ++referenceCount; }
    /// Gives up one reference. With `cachePromote`, a loaded asset without other holders goes to the cache of its type.
    /// This may be called in a destructor.
    void Release(bool cachePromote);

private:
    friend class BundleManager;
    enum class State { Waiting, Loading, Done };

    bool CanLoad() const;
    void Destroy();

    Order order;
    std::string identifierKey;
    Ref<BundleManager> bundleManager;
    State state = State::Waiting;
    int referenceCount = 0;
    std::any value;
};

template <class T>
class AssetRequest : public AssetRequestBase {
public:
    using AssetRequestBase::AssetRequestBase;

    /// The asset. Null until the request is done, and when there is no such asset.
    AssetHandle<T> Asset() const { return AssetAs<T>(Value()); }
};

} // namespace Quarrow::Vexa
