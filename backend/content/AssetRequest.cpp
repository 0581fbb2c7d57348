/*
 * Loads one asset from its bundle and keeps it while someone holds the request. Release only
 * counts down and asks for an update; the BundleManager then calls Destroy if the count is still
 * zero.
 */
#include "backend/content/AssetRequest.h"

#include "backend/content/BundleManager.h"

namespace Quarrow::Vexa {

std::string AssetRequestBase::MakeIdentifierKey(const Vexa::BundleRequest& bundle, const std::string& assetPath,
                                                const AssetKind& kind) {
    // The type is part of the key, so one path asked for as two types gives two requests, and
    // GetAsset can cast a shared request to its own type.
    return bundle.IdentifierKey() + " | " + assetPath + " (" + kind.type.name() + ")";
}

AssetRequestBase::AssetRequestBase(std::shared_ptr<Vexa::BundleRequest> bundle, std::string path,
                                   Config::AssetType assetType, AssetKind kind, Ref<BundleManager> bundleManager)
    : SharedRequest(MakeIdentifierKey(*bundle, path, kind), bundleManager),
      bundleRequest(std::move(bundle)),
      assetPath(std::move(path)),
      assetType(assetType),
      kind(kind) {}

void AssetRequestBase::Release(bool cachePromote) {
    if (--referenceCount != 0 || !bundleManager)
        return;
    // Promotion can bring the count from 0 back to 1, and then the update asked for below keeps
    // the asset.
    if (cachePromote && done)
        bundleManager->CachePromote(shared_from_this());
    bundleManager->NeedUpdate();
}

Routine AssetRequestBase::Execute() {
    const std::string name = AssetBundle::Place(assetPath);
    const AssetLoad load = kind.startLoad(name);
    co_await load;
    // The load also finds an asset of this name in another bundle, which isn't the one that was asked for.
    if (bundleRequest->AssetBundle()->HasAsset(name))
        value = load.Value();
    done = true;
}

void AssetRequestBase::Destroy() {
    done = true;
    value.reset();
    bundleRequest->Release();
}

} // namespace Quarrow::Vexa
