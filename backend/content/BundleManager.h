// Loads content bundles and their assets, caches some assets that are no longer in use, and asks the player before a
// view causes a large download.
#pragma once

#include "app/core/Singleton.h"
#include "app/util/LRUCache.h"
#include "backend/content/AssetRequest.h"

namespace Quarrow::Vexa {

class BundleManager : public Singleton<BundleManager> {
public:
    static constexpr std::string_view ClassName = "BundleManager",
                                      InitialDialogShownKey = "BUNDLE_MANAGER_INITIAL_DIALOG_SHOWN",
                                      AutomaticDownloadKey = "BUNDLE_MANAGER_AUTOMATIC_DOWNLOAD";
    static constexpr std::size_t concurrentBundleDownloads = 3, concurrentAssetLoads = 8;

    /// Raised after every unload of unused assets.
    Event<> UnloadUnusedAssetObservers;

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

    /// Reads the download settings and the caches from the active configuration. All caches are emptied.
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

    /// Call this before a view requests its assets. If the player may have to be asked, new bundles are counted from
    /// now on, and wait.
    void BeginSceneTransitionRequests();
    /// Call this when the view has requested its assets. If the counted bundles are larger than the threshold, the
    /// player decides; otherwise the download is accepted at once. After a refusal, bundles wait until the next accept,
    /// and while a question is open, until its answer. Either action may be empty.
    void EndSceneTransitionRequests(Action onAccept, Action onRefuse, std::string dlcRequesterID);

    // The player's choices, which are stored on the device. The first read throws while there is no profile.
    bool AutomaticDownload();
    void SetAutomaticDownload(bool value);
    bool InitialDialogShown();
    void SetInitialDialogShown(bool value);
    void ReadContentChoices();
    static void ForgetContentChoices();
    /// Whether the first large download will bring the player's first question.
    bool IsInitialDialogDue();

    /// Writes a size as "124.0KB", "0.1MB" or "1.5GB".
    static std::string FormatSizeString(std::int64_t bytes);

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
    struct Question;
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

    bool IsOngoingDialogDue();
    void ShowInitialDialog(const std::shared_ptr<Question>& question);
    void ShowOngoingDialog(const std::shared_ptr<Question>& question);
    void Accept(const Action& onAccept);
    void Refuse(Question& question);
    void CloseWindow();

    RequestsByKey<BundleRequest> bundlesAll;
    Requests<BundleRequest> bundlesPending, bundlesDownloading, bundlesDone;
    std::map<std::string, std::int64_t> bundles2Crc; // the versions that are claimed
    bool bundlesBlocked = false;

    RequestsByKey<AssetRequestBase> assetsAll;
    Requests<AssetRequestBase> assetsWaiting, assetsPending, assetsLoading, assetsDone; // the first wait for bundles
    std::map<std::string, LRUCache<SharedAsset>> cache;
    std::map<Config::AssetType, std::string> cacheIds;
    bool needUpdate = false, needsUnloadUnusedAssets = false, isUnloadingUnusedAssets = false;

    std::shared_ptr<const Config::ContentDownloadSettings> contentDownloadSettings;
    bool userConsentNeeded = false; // new bundles are counted, and none is started
    std::int64_t userConsentBytes = 0;
    std::weak_ptr<const void> unanswered; // exists while a question is open
    bool hasAccepted = false;             // since the window was closed
    bool readContentChoices = false, initialDialogShown = false, automaticDownload = false;
};

} // namespace Quarrow::Vexa
