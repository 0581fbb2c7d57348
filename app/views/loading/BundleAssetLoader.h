// Loads assets from content bundles. An asset id names an entry of the configuration.
#pragma once

#include "app/core/VexaException.h"
#include "app/views/loading/IAssetLoader.h"
#include "backend/content/BundleManager.h"
#include "protocol/config.h"

namespace Quarrow::Vexa {

/// Thrown when a view needs content that may never come.
class ContentUnavailable : public VexaException {
public:
    using VexaException::VexaException;
};

/// An asset must be queued before it can be got. Getting one that wasn't queued, or was queued as another kind, or that
/// its bundle lacks, throws. The empty id gives null.
class BundleAssetLoader : public IAssetLoader {
public:
    explicit BundleAssetLoader(std::string name = {}) : name(name.empty() ? "Untitled" : std::move(name)) {}
    BundleAssetLoader(const BundleAssetLoader&) = delete;
    /// Logs a warning if the owner hasn't released all assets.
    ~BundleAssetLoader() override;

    const std::string& Name() const { return name; }
    /// Whether WaitForLoad has ended.
    bool Done() const { return done; }

    /// Throws ContentUnavailable when an asset may never come.
    Routine WaitForLoad() override;
    // A released asset may stay in the bundle manager's cache.
    void ReleaseAsset(const std::string& path);
    void ReleaseAll();

protected:
    /// Queuing the same path again does nothing.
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
