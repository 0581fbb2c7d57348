// Loads the assets of content bundles, caches some that are no longer in use, and asks the player before a view causes
// a large download.
//
// Nothing is downloaded yet: a request loads its asset from the built-in resources, by its path. It waits for the
// player's consent all the same, as if its bundles had to be downloaded.
#pragma once

#include "app/core/Singleton.h"
#include "app/util/LRUCache.h"
#include "backend/content/AssetRequest.h"

namespace VEXA::Config {
struct ContentDownloadSettings;
}

namespace Quarrow::Vexa {

class BundleManager : public Singleton<BundleManager> {
public:
    static constexpr int concurrentAssetLoads = 8;
    static constexpr std::string_view InitialDialogShownKey = "BUNDLE_MANAGER_INITIAL_DIALOG_SHOWN",
                                      AutomaticDownloadKey = "BUNDLE_MANAGER_AUTOMATIC_DOWNLOAD";

    /// Raised after every unload of unused assets.
    Event<> UnloadUnusedAssetObservers;

    /// Requests an asset, with one reference that the caller must release. Throws when the configuration has no such
    /// bundle.
    template <class T>
    std::shared_ptr<AssetRequest<T>> GetAsset(const std::string& bundleId, std::string assetPath,
                                              Config::AssetType assetType) {
        AssetRequestBase::Order order{GetBundles(bundleId), std::move(assetPath), assetType, AssetKind::Of<T>()};
        return std::static_pointer_cast<AssetRequest<T>>(Share(std::make_shared<AssetRequest<T>>(order, this)));
    }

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
    /// player decides; otherwise the download is accepted at once. After a refusal, bundles wait until the next accept.
    /// Either action may be empty.
    void EndSceneTransitionRequests(Action onAccept, Action onRefuse, std::string dlcRequesterID);

    // The player's choices, which are stored on the device. The first read throws while there is no profile.
    bool AutomaticDownload();
    void SetAutomaticDownload(bool value);
    bool InitialDialogShown();
    void SetInitialDialogShown(bool value);
    void ReadContentChoices();
    static void ForgetContentChoices();

    /// Writes a size as "124.0KB", "0.1MB" or "1.5GB".
    static std::string FormatSizeString(std::int64_t bytes);

private:
    friend class AssetRequestBase;
    using Request = std::shared_ptr<AssetRequestBase>;
    struct Question;

    void LateUpdate() override;

    AssetRequestBase::Bundles GetBundles(const std::string& bundleId);
    Request Share(Request wanted);
    void DropUnreferenced();
    void StartBundles();
    void StartAssets();
    Routine Load(Request request);
    Routine UnloadUnusedAssets();
    int LoadingCount() const;

    void CachePromote(const Request& request);
    void EmptyCaches();

    bool IsInitialDialogDue();
    bool IsOngoingDialogDue();
    void ShowInitialDialog(const Question& question);
    void ShowOngoingDialog(const Question& question);
    void Accept(const Action& onAccept);
    void Refuse(const Action& onRefuse);

    std::map<std::string, std::weak_ptr<BundleRequest>> bundlesAll;
    std::vector<Request> assetsAll; // oldest first
    std::map<std::string, LRUCache<Request>> cache;
    std::map<Config::AssetType, std::string> cacheIds;
    bool needUpdate = false, needsUnloadUnusedAssets = false, isUnloadingUnusedAssets = false;

    std::shared_ptr<const Config::ContentDownloadSettings> contentDownloadSettings;
    bool userConsentNeeded = false;
    std::int64_t userConsentBytes = 0;
    bool readContentChoices = false, initialDialogShown = false, automaticDownload = false;
};

} // namespace Quarrow::Vexa
