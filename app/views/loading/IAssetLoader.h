// Loads a set of assets together and hands them out afterwards. AssetKind.h lists the types that T can be.
#pragma once

#include "backend/content/AssetKind.h"
#include "protocol/Values.h"

namespace VEXA::Config {
struct Asset;
}

namespace Quarrow::Vexa {

class IAssetLoader : public Trackable {
public:
    virtual ~IAssetLoader() = default;

    template <class T>
    AssetHandle<T> GetAsset(const std::string& path) {
        return AssetAs<T>(Find(AssetKind::Of<T>(), path));
    }
    template <class T>
    AssetHandle<T> GetAsset(const Config::Asset& asset) {
        return GetAsset<T>(PathOf(asset));
    }
    template <class T>
    AssetHandle<T> GetAssetById(const VEXA::Text& assetId) {
        return AssetAs<T>(FindById(AssetKind::Of<T>(), assetId));
    }

    /// Waits until all assets that were queued before this call are loaded.
    virtual Routine WaitForLoad() = 0;

protected:
    static const std::string& PathOf(const Config::Asset& asset);

    virtual std::any Find(const AssetKind& kind, const std::string& path) = 0;
    virtual std::any FindById(const AssetKind& kind, const VEXA::Text& assetId) = 0;
};

} // namespace Quarrow::Vexa
