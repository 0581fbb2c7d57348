/*
 * One routine works through a sorted list of bundles: it waits until downloading is allowed,
 * claims a bundle from BundleManager, loads it, and goes on to the next. `req` and `claimedBundle`
 * describe the load in progress and are filled and emptied together. TakeOverDownload may empty
 * them while Fetch is waiting, and Fetch takes an empty `req` as the sign of that. A new
 * configuration therefore has to stop the routine before it drops the load.
 */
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
constexpr double secondsBetweenChecks = 1; // of whether it may go on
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
    // Both the id and the CRC have to match. A download of another version stays here and keeps
    // its claim.
    if (!claimedBundle || claimedBundle->bundleId != bundle.bundleId || claimedBundle->crc != bundle.crc)
        return std::nullopt;
    // The claim is forgotten but not released, because it passes to the caller along with the
    // load. Emptying `req` also ends the wait in Fetch.
    claimedBundle.reset();
    return std::exchange(req, std::nullopt);
}

void BundlePreemptiveDownloader::Forget() {
    // Reads `claimedBundle` unchecked, so this may be called only while a claim is held, which is
    // as long as `req` is set.
    BundleManager::Instance().ReleaseBundle(*claimedBundle);
    claimedBundle.reset();
    req.reset();
}

// If A with priority 1 and B with priority 2 both depend on S, the result is S, A, B: a shared
// dependency keeps its earliest place and is listed once. Bundles with a priority of 0 or less get
// in only as dependencies.
std::vector<BundlePreemptiveDownloader::Wanted> BundlePreemptiveDownloader::WantedBundles() {
    const Config::Data& data = ConfigManager::Active();
    std::vector<std::pair<int, std::string>> ids;
    for (const auto& [id, bundle] : data.bundles)
        if (bundle.priority > 0)
            ids.emplace_back(bundle.priority, id);
    // Sorts by priority alone; being stable, it leaves bundles of equal priority in the order of
    // the configuration.
    std::ranges::stable_sort(ids, {}, [](const auto& bundle) { return bundle.first; });
    std::vector<Wanted> wanted;
    for (const auto& [priority, id] : ids)
        for (const std::string& needed : Config::BundleAndDependencies(data, id))
            if (std::ranges::count(wanted, needed, [](const Wanted& each) { return each.bundle.bundleId; }) == 0)
                wanted.push_back({data.androidBundles.at(needed)});
    return wanted;
}

Routine BundlePreemptiveDownloader::Download() {
    L::Group(group, "starting");
    std::vector<Wanted> wanted = WantedBundles();
    while (!wanted.empty()) {
        // The search starts at the front each time, so a failed bundle gets its turn back before
        // later ones once its pause is over.
        const auto next = std::ranges::find_if(wanted, [](const Wanted& each) { return each.pause.IsOver(); });
        if (next == wanted.end() || !MayDownload()) {
            co_await RealSeconds(secondsBetweenChecks);
            continue;
        }
        // `next` stays valid during the wait, since `wanted` is local to this routine and changes
        // only after Fetch has ended.
        co_await Fetch(next->bundle);
        if (isFetched)
            wanted.erase(next);
        else
            next->pause.Begin();
    }
    L::Group(group, "done");
}

Routine BundlePreemptiveDownloader::Fetch(Config::PlatformBundle bundle) {
    const std::string url = BundleManager::GetBasePath() + bundle.path;
    const auto crc = std::uint32_t(bundle.crc);
    // A cached bundle counts as fetched without a claim. If the claim is refused, `isFetched`
    // stays false, and Download tries again after a pause.
    isFetched = BundleCache::Current().Has(url, crc);
    if (isFetched || !BundleManager::Instance().ClaimBundle(bundle))
        co_return;
    claimedBundle = bundle;
    req = BundleLoad::Start(url, crc);
    L::Group(group, Format("downloading: {0} ({1:N0}kb)", url, bundle.size / 1024));

    ProgressWatch watch(ThriftServer::downloadTimeout);
    bool timedOut = false;
    // `!req` is tested first, because a takeover can empty it between two checks. The assignment
    // in the last operand records a stall for the code below.
    co_await Until([&] { return !req || req->IsDone() || (timedOut = watch.HasStalled(req->Progress())); });
    // Both results have to be read before Forget empties `req`. After a takeover there is nothing
    // to forget, since the claim has a new owner.
    const bool wasTakenOver = !req;
    const std::string error = req ? req->Error() : "";
    if (req)
        Forget();

    // A takeover doesn't count as fetched, so the bundle stays in the list. A later attempt finds
    // it in the cache if the other download succeeded.
    isFetched = !wasTakenOver && !timedOut && error.empty();
    if (wasTakenOver)
        L::Group(group, "BundleManager took over download: " + url);
    else if (timedOut)
        L::Error("PreemptiveDownloader timed out: " + url);
    else if (!error.empty())
        L::Error("PreemptiveDownloader download failed w/ error \"" + error + "\": " + url);
    else
        L::Group(group, "success: " + url);
}

bool BundlePreemptiveDownloader::MayDownload() const {
    DownloadConsent& consent = BundleManager::Instance().Consent();
    // The profile is tested first, because the first read of the consent choices throws without
    // one.
    return ProfileManager::Player() && consent.AutomaticDownload() && !consent.IsInitialDialogDue()
           && !(AppManager::Instance() && App().UIManager()
                && App().UIManager()->IsAlertActive<UIDLCConsentPopupController>())
           && !NetworkStatusManager::Instance().HasPendingErrors()
           && !StorageManager::Instance().IsAvailableCacheInsufficient(); // comes last, because it asks the system
}

} // namespace Quarrow::Vexa
