// One asset out of a content bundle, shared by all who ask the BundleManager for it.
#pragma once

#include "backend/content/AssetKind.h"
#include "backend/content/BundleRequest.h"

#include <cstdint>

namespace VEXA::Config {
enum class AssetType : std::int32_t;
}

namespace Quarrow::Vexa {

class BundleManager;

/// It is the count of its references that keeps it loaded, not the pointers to it.
class AssetRequestBase : public std::enable_shared_from_this<AssetRequestBase> {
public:
    /// The asset's own bundle last, before it those that it needs.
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
    /// It selects the cache.
    Config::AssetType AssetType() const { return order.assetType; }
    const AssetKind& Kind() const { return order.kind; }
    /// An AssetHandle of its kind, once it is done.
    const std::any& Value() const { return value; }
    /// Loaded, or dropped because nobody held it.
    bool Done() const { return state == State::Done; }

    /// Its holders, a cache among them.
    int ReferenceCount() const { return referenceCount; }
    void Retain() { ++referenceCount; }
    /// With `cachePromote` the last holder leaves a loaded asset to the cache of its type. Safe in a destructor.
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

    /// None until it is done, and when there is no such asset.
    AssetHandle<T> Asset() const { return AssetAs<T>(Value()); }
};

} // namespace Quarrow::Vexa
