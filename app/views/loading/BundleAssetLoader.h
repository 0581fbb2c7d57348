// A loader of assets out of content bundles: an asset id stands for its entry in the configuration.
#pragma once

#include "app/views/loading/IAssetLoader.h"
#include "backend/content/BundleManager.h"
#include "protocol/config.h"

namespace Quarrow::Vexa {

/// Asking for an asset throws unless it was queued as that kind; only the empty id gives none.
class BundleAssetLoader : public IAssetLoader {
public:
    explicit BundleAssetLoader(std::string name = {}) : name(name.empty() ? "Untitled" : std::move(name)) {}
    BundleAssetLoader(const BundleAssetLoader&) = delete;
    /// Warns when its owner hasn't released all.
    ~BundleAssetLoader() override;

    const std::string& Name() const { return name; }
    /// WaitForLoad has ended.
    bool Done() const { return done; }

    Routine WaitForLoad() override;
    // What is released may stay in a cache.
    void ReleaseAsset(const std::string& path);
    void ReleaseAll();

protected:
    /// Once for each path.
    template <class T>
    void QueueAsset(const Config::Asset& asset) {
        if (!requests.contains(asset.assetPath))
            Hold(BundleManager::Instance().GetAsset<T>(asset.bundleId, asset.assetPath, asset.assetType));
    }
    /// Throws for an id that the configuration lacks.
    template <class T>
    void QueueAsset(const std::string& assetId) {
        QueueAsset<T>(Configured(assetId));
    }

private:
    static const Config::Asset& Configured(const std::string& assetId);
    void Hold(std::shared_ptr<AssetRequestBase> request);
    std::any Find(const AssetKind& kind, const std::string& path) override;
    std::any FindById(const AssetKind& kind, const VEXA::Text& assetId) override;

    std::string name;
    bool started = false, done = false;
    std::map<std::string, std::shared_ptr<AssetRequestBase>> requests;
};

} // namespace Quarrow::Vexa
