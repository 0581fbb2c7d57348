// An asset of a content bundle, shared by all who ask the BundleManager for it.
#pragma once

#include "backend/content/AssetKind.h"
#include "backend/content/BundleRequest.h"

namespace Quarrow::Vexa {

class AssetRequestBase : public SharedRequest, public std::enable_shared_from_this<AssetRequestBase> {
public:
    static std::string MakeIdentifierKey(const Vexa::BundleRequest& bundle, const std::string& assetPath,
                                         const AssetKind& kind);

    /// Takes over a reference to the bundle.
    AssetRequestBase(std::shared_ptr<Vexa::BundleRequest> bundleRequest, std::string assetPath,
                     Config::AssetType assetType, AssetKind kind, Ref<BundleManager> bundleManager);
    virtual ~AssetRequestBase() = default;

    const std::shared_ptr<Vexa::BundleRequest>& BundleRequest() const { return bundleRequest; }
    const std::string& AssetPath() const { return assetPath; }
    /// The type decides which cache the asset goes to.
    Config::AssetType AssetType() const { return assetType; }
    const AssetKind& Kind() const { return kind; }
    /// An AssetHandle of the request's kind, or empty until the request is done.
    const std::any& Value() const { return value; }

    /// Gives up one reference. With `cachePromote`, a loaded asset without other holders goes to the cache of its type.
    /// This may be called in a destructor.
    void Release(bool cachePromote);

    // Only the BundleManager calls these.
    /// Loads the asset from its bundle, which must be done.
    Routine Execute();
    void Destroy();

private:
    const std::shared_ptr<Vexa::BundleRequest> bundleRequest;
    const std::string assetPath;
    const Config::AssetType assetType;
    const AssetKind kind;
    std::any value;
};

template <class T>
class AssetRequest : public AssetRequestBase {
public:
    using AssetRequestBase::AssetRequestBase;

    /// The asset. Null until the request is done, and when the bundle has no such asset.
    AssetHandle<T> Asset() const { return AssetAs<T>(Value()); }
};

} // namespace Quarrow::Vexa
