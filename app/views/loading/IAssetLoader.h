// Waits for a set of assets, and then gives them out. T is a kind of asset, as AssetKind.h tells.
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

    /// Until all that was queued before it began has been loaded.
    virtual Routine WaitForLoad() = 0;

protected:
    static const std::string& PathOf(const Config::Asset& asset);

    virtual std::any Find(const AssetKind& kind, const std::string& path) = 0;
    virtual std::any FindById(const AssetKind& kind, const VEXA::Text& assetId) = 0;
};

} // namespace Quarrow::Vexa
