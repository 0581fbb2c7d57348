// Hands out the assets of content bundles, keeps some of those that are out of use, and asks the player before a view
// causes a large download.
//
// Nothing is downloaded yet: a bundle is done as soon as no consent window is open, none counts as cached, and a
// request takes its asset from the built-in resources, by its path.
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

    /// After every unload of unused assets.
    Event<> UnloadUnusedAssetObservers;

    /// With one reference, which the caller releases. Throws for a bundle that the configuration lacks.
    template <class T>
    std::shared_ptr<AssetRequest<T>> GetAsset(const std::string& bundleId, std::string assetPath,
                                              Config::AssetType assetType) {
        AssetRequestBase::Order order{GetBundles(bundleId), std::move(assetPath), assetType, AssetKind::Of<T>()};
        return std::static_pointer_cast<AssetRequest<T>>(Share(std::make_shared<AssetRequest<T>>(order, this)));
    }

    /// Takes the download settings and the caches of the active configuration. All caches are emptied.
    void ConfigChanged();
    /// Empties the caches, and asks for an unload.
    void PurgeCache();
    /// The pictures that nobody holds are unloaded when the running loads have ended. No load starts before that.
    void NeedsUnloadUnusedAssets();
    /// Asks for that, and waits for it.
    Routine WaitForUnloadUnusedAssets();

    /// The update pass drops what nobody holds and starts what waits: late in this frame, or at once.
    void NeedUpdate() { needUpdate = true; }
    void DoUpdate();

    /// Opens the consent window, if a dialog is due: new bundles are counted from now on, and wait.
    void BeginSceneTransitionRequests();
    /// Accepts at once unless the count is above the threshold; then the player decides. Accepting closes the window, a
    /// refusal leaves it open until the next accept. Either action may be empty.
    void EndSceneTransitionRequests(Action onAccept, Action onRefuse, std::string dlcRequesterID);

    // The player's choices. The first read throws while there is no profile.
    bool AutomaticDownload();
    void SetAutomaticDownload(bool value);
    bool InitialDialogShown();
    void SetInitialDialogShown(bool value);
    void ReadContentChoices();
    static void ForgetContentChoices();

    /// "124.0KB", "0.1MB" or "1.5GB".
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
