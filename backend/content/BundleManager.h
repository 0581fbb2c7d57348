// Loads content bundles and their assets, and caches some assets that are no longer in use.
#pragma once

#include "app/core/Singleton.h"
#include "app/util/LRUCache.h"
#include "backend/content/AssetRequest.h"
#include "backend/content/DownloadConsent.h"

namespace Quarrow::Vexa {

class BundleManager : public Singleton<BundleManager> {
public:
    static constexpr std::string_view ClassName = "BundleManager";
    static constexpr std::size_t concurrentBundleDownloads = 3, concurrentAssetLoads = 8;

    /// Raised after every unload of unused assets.
    Event<> UnloadUnusedAssetObservers;
    /// Raised while a new version of a bundle waits for the old one. Whoever can do without an asset releases it then.
    Event<> OnBundlesBlocked;

    /// Requests an asset, with one reference that the caller must release. Throws when the configuration has no such
    /// bundle.
    template <class T>
    std::shared_ptr<AssetRequest<T>> GetAsset(const std::string& bundleId, std::string assetPath,
                                              Config::AssetType assetType) {
        const auto wanted = std::make_shared<AssetRequest<T>>(GetBundle(bundleId), std::move(assetPath), assetType,
                                                              AssetKind::Of<T>(), this);
        return std::static_pointer_cast<AssetRequest<T>>(Share(wanted));
    }
    /// Requests a bundle in the same way.
    std::shared_ptr<BundleRequest> GetBundle(const std::string& bundleId);
    /// The address at which all bundles' paths begin. Throws when the configuration has none.
    static const std::string& GetBasePath();

    // Only one version of a bundle can be in use, so each download begins with a claim. It fails while the same version
    // is claimed already, or another one.
    bool ClaimBundle(const Config::PlatformBundle& bundle);
    void ReleaseBundle(const Config::PlatformBundle& bundle);

    /// Reads the caches from the active configuration. All caches are emptied.
    void ConfigChanged();
    /// Empties the caches, and has unused assets unloaded.
    void PurgeCache();
    /// Unloads the sprites that nobody holds, as soon as the running loads have ended. No new load starts before that.
    void NeedsUnloadUnusedAssets();
    /// Unloads unused assets and waits until that is done.
    Routine WaitForUnloadUnusedAssets();

    /// An update drops the requests that nobody holds and starts those that wait. NeedUpdate asks for one late in this
    /// frame, DoUpdate does it at once.
    void NeedUpdate() { needUpdate = true; }
    void DoUpdate();

    /// Bundles wait for it.
    DownloadConsent& Consent() { return consent; }

    // For diagnostics
    int BundleRequestCount() const { return int(bundlesAll.size()); }
    /// Whether a claim has failed in this frame because another version of the bundle is in use.
    bool AreBundlesBlocked() const { return bundlesBlocked; }
    /// Logs all requests, each with its state and the number of its holders.
    void PrintStateOfManager() const;
    /// Does so every two seconds, for ever.
    Routine ActivePrintState() const;

private:
    friend class AssetRequestBase;
    using SharedAsset = std::shared_ptr<AssetRequestBase>;
    template <class Request>
    using Requests = std::vector<std::shared_ptr<Request>>;
    template <class Request>
    using RequestsByKey = std::map<std::string, std::shared_ptr<Request>>;

    void LateUpdate() override;

    void QueueBundle(const Config::PlatformBundle& bundle);
    SharedAsset Share(const SharedAsset& wanted);
    template <class Request>
    void StartThose(Requests<Request>& pending, Requests<Request>& running, RequestsByKey<Request>& all,
                    std::size_t most);
    template <class Request>
    Routine Run(std::shared_ptr<Request> request);
    Routine UnloadUnusedAssets();

    void CachePromote(const SharedAsset& asset);
    void EmptyCaches();

    RequestsByKey<BundleRequest> bundlesAll;
    Requests<BundleRequest> bundlesPending, bundlesDownloading, bundlesDone;
    std::map<std::string, std::int64_t> bundles2Crc; // the versions that are claimed
    bool bundlesBlocked = false;

    RequestsByKey<AssetRequestBase> assetsAll;
    Requests<AssetRequestBase> assetsWaiting, assetsPending, assetsLoading, assetsDone; // the first wait for bundles
    std::map<std::string, LRUCache<SharedAsset>> cache;
    std::map<Config::AssetType, std::string> cacheIds;
    bool needUpdate = false, needsUnloadUnusedAssets = false, isUnloadingUnusedAssets = false;

    DownloadConsent consent{[this] { DoUpdate(); }};
};

} // namespace Quarrow::Vexa
