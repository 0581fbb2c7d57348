#include "backend/content/BundlePreemptiveDownloader.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIDLCConsentPopupController.h"
#include "backend/ConfigManager.h"
#include "backend/ProgressWatch.h"
#include "backend/content/BundleManager.h"
#include "backend/content/StorageManager.h"
#include "backend/requests/NetworkStatusManager.h"
#include "backend/requests/ThriftServer.h"
#include "config/Bundles.h"

namespace Quarrow::Vexa {

namespace {
constexpr std::string_view group = "PreemptiveDownloader";
constexpr double pause = 1; // in seconds, before each new try
} // namespace

void BundlePreemptiveDownloader::ConfigChanged() {
    download.Stop();
    if (req) {
        L::Group(group, "canceling due to new config: " + req->Source());
        Forget();
    }
    download = StartRoutine(Download());
}

std::optional<BundleLoad> BundlePreemptiveDownloader::TakeOverDownload(const Config::PlatformBundle& bundle) {
    if (!claimedBundle || claimedBundle->bundleId != bundle.bundleId || claimedBundle->crc != bundle.crc)
        return std::nullopt;
    claimedBundle.reset();
    return std::exchange(req, std::nullopt);
}

void BundlePreemptiveDownloader::Forget() {
    BundleManager::Instance().ReleaseBundle(*claimedBundle);
    claimedBundle.reset();
    req.reset();
}

Routine BundlePreemptiveDownloader::Download() {
    L::Group(group, "starting");
    std::vector<std::pair<int, std::string>> wanted;
    for (const auto& [id, bundle] : ConfigManager::Active().bundles)
        if (bundle.priority > 0)
            wanted.emplace_back(bundle.priority, id);
    std::ranges::stable_sort(wanted, {}, [](const auto& bundle) { return bundle.first; });
    for (const auto& [priority, id] : wanted)
        for (const std::string& needed : Config::BundleAndDependencies(ConfigManager::Active(), id))
            co_await Fetch(ConfigManager::Active().androidBundles.at(needed));
    L::Group(group, "done");
}

Routine BundlePreemptiveDownloader::Fetch(Config::PlatformBundle bundle) {
    const std::string url = BundleManager::GetBasePath() + bundle.path;
    const auto crc = std::uint32_t(bundle.crc);
    for (;; co_await RealSeconds(pause)) {
        if (!MayDownload())
            continue;
        if (BundleCache::Current().Has(url, crc))
            co_return;
        if (!BundleManager::Instance().ClaimBundle(bundle))
            continue;
        claimedBundle = bundle;
        req = BundleLoad::Start(url, crc);
        L::Group(group, Format("downloading: {0} ({1:N0}kb)", url, bundle.size / 1024));

        ProgressWatch watch(ThriftServer::downloadTimeout);
        bool timedOut = false;
        co_await Until([&] { return !req || req->IsDone() || (timedOut = watch.HasStalled(req->Progress())); });
        const bool wasTakenOver = !req;
        const std::string error = req ? req->Error() : "";
        if (req)
            Forget();

        if (wasTakenOver)
            L::Group(group, "BundleManager took over download: " + url);
        else if (timedOut)
            L::Error("PreemptiveDownloader timed out: " + url);
        else if (!error.empty())
            L::Error("PreemptiveDownloader download failed w/ error \"" + error + "\": " + url);
        else {
            L::Group(group, "success: " + url);
            co_return;
        }
    }
}

bool BundlePreemptiveDownloader::MayDownload() const {
    DownloadConsent& consent = BundleManager::Instance().Consent();
    return ProfileManager::Player() && consent.AutomaticDownload() && !consent.IsInitialDialogDue()
           && !(AppManager::Instance() && App().UIManager()
                && App().UIManager()->IsAlertActive<UIDLCConsentPopupController>())
           && !NetworkStatusManager::Instance().HasPendingErrors()
           && !StorageManager::Instance().IsAvailableCacheInsufficient(); // comes last, because it asks the system
}

} // namespace Quarrow::Vexa
