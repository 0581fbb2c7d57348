/*
 * Execute repeats Download until a bundle has arrived or nobody holds the request, then waits for
 * the dependencies and mounts the bundle. Each attempt goes through Claim, which keeps two
 * versions of a bundle from being loaded together; once won, the claim lasts over all attempts
 * until Destroy. Download reports through `error` and `assetBundle`, and WaitAfterFailure picks
 * the delay from `error` and the number of failures. The waits between these steps also watch
 * `referenceCount`, so that an abandoned request can end.
 */
#include "backend/content/BundleRequest.h"

#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "backend/ProgressWatch.h"
#include "backend/content/BundleManager.h"
#include "backend/content/BundlePreemptiveDownloader.h"
#include "backend/content/PrebundledContent.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

// Without a configured key, the id "ui" and the CRC 77 give "ui (77)", so two versions of a bundle
// get different keys.
std::string BundleRequest::MakeIdentifierKey(const Config::PlatformBundle& bundle) {
    if (!bundle.identifierKey.empty())
        return bundle.identifierKey;
    return bundle.bundleId + " (" + std::to_string(bundle.crc) + ")";
}

BundleRequest::BundleRequest(Config::PlatformBundle wanted, std::string fullUrl, Dependencies needed,
                             Ref<BundleManager> bundleManager)
    : SharedRequest(MakeIdentifierKey(wanted), bundleManager),
      platformBundle(std::move(wanted)),
      fullUrl(std::move(fullUrl)),
      dependencies(std::move(needed)) {
    // Destroy gives these references back. Until then, no dependency can lose its last holder.
    for (const auto& dependency : dependencies)
        dependency->Retain();
}

bool BundleRequest::IsPrebundled() const {
    return std::ranges::count(PrebundledContent::bundles, std::string_view(platformBundle.path)) > 0;
}

bool BundleRequest::IsCached() const {
    return BundleCache::Current().Has(fullUrl, std::uint32_t(platformBundle.crc));
}

bool BundleRequest::IsHeldUp() const {
    // The dependencies count too, because Execute can't finish before they are done.
    return isHeldUp || HasFailedForGood()
           || std::ranges::any_of(dependencies, [](const auto& needed) { return needed->IsHeldUp(); });
}

void BundleRequest::TryAgain() {
    // This comes before the early return, since a dependency may be held up while this request
    // itself is not.
    for (const auto& dependency : dependencies)
        dependency->TryAgain();
    if (!isHeldUp && !HasFailedForGood())
        return;
    isHeldUp = false;
    failures = 0;
    retries = {};
    // Ends the wait in WaitAfterFailure, so that the next attempt needn't sit out a long pause.
    pause.End();
}

bool BundleRequest::HasFailedForGood() const {
    // With 3 request attempts, this becomes true at the sixth failure. TryAgain sets the count
    // back to 0.
    return failures >= 2 * ThriftServer::RequestAttempts();
}

bool BundleRequest::IsOutdated() const {
    const Config::PlatformBundle* current = ConfigManager::Active().androidBundles.Find(platformBundle.bundleId);
    // A bundle that the configuration no longer lists is outdated as well.
    return !current || current->crc != platformBundle.crc;
}

void BundleRequest::Release() {
    if (--referenceCount == 0 && bundleManager)
        bundleManager->NeedUpdate();
}

Routine BundleRequest::Execute() {
    L::Group(BundleManager::ClassName, "Start downloading bundle: " + identifierKey);
    for (;;) {
        co_await Download();
        if (error.empty())
            break;
        // `++failures` in the arguments is the only place where failures are counted, and
        // HasFailedForGood depends on it.
        Log::Error(Format("Error ({3}) downloading asset bundle {0}: '{1}' from '{2}'", identifierKey, error, source,
                          ++failures));
        if (referenceCount == 0)
            break;
        co_await WaitAfterFailure();
    }
    // Waits for one dependency after another, but gives up on all of them once nobody holds this
    // request.
    for (const auto& dependency : dependencies)
        co_await Until([&] { return dependency->Done() || referenceCount == 0; });
    if (assetBundle)
        Resources::Mount(assetBundle);
    // Also set when the request was abandoned; `assetBundle` may then be null.
    done = true;
}

Routine BundleRequest::WaitAfterFailure() {
    isHeldUp = IsOutdated();
    // Ordinary failures are left to `retries`, which is told whether it was a timeout. The growing
    // pause below is for requests that are held up.
    if (!isHeldUp && !HasFailedForGood()) {
        co_await retries.WaitAfterFailure(error == timeoutError);
        co_return;
    }
    pause.Begin();
    co_await Until([this] { return referenceCount == 0 || pause.IsOver(); });
}

Routine BundleRequest::Download() {
    // The cache comes before the packed copy, and the packed copy before the network. A packed
    // copy that has failed once is not tried again by this request.
    const bool isCached = IsCached(), isPacked = !isCached && IsPrebundled() && !isPackedCopyOutdated;
    source = isPacked ? std::string(PrebundledContent::bundleBase) + platformBundle.path : fullUrl;
    if (isPacked)
        Log::Info("Using prebundled bundle " + identifierKey);
    else if (!isCached)
        Log::Info(Format("Downloading bundle {0} ({1:N0}kb)", identifierKey, platformBundle.size / 1024));
    L::Working("Try claim/download " + source);

    co_await Claim();
    // This happens only if the last holder left during the wait. `error` is still empty then, so
    // Execute leaves its loop.
    if (!bundleIsClaimed)
        co_return;
    L::Working(load ? "- Already claimed" : "- Claimed! start downloading");
    if (!load)
        load = BundleLoad::Start(source, std::uint32_t(platformBundle.crc));

    ProgressWatch watch(ThriftServer::downloadTimeout);
    // Only a network download can time out; reading a cached or packed copy is waited for however
    // long it takes.
    co_await Until([&] { return load->IsDone() || (!isCached && !isPacked && watch.HasStalled(load->Progress())); });
    assetBundle = load->Bundle();
    // Asks the load for its source, because a load that was taken over needn't come from `source`.
    // After a failed packed copy, the next attempt goes to `fullUrl`.
    isPackedCopyOutdated |= !assetBundle && load->Source() != fullUrl;
    error = load->IsDone() ? load->Error() : timeoutError;
    if (error.empty() && !assetBundle)
        error = "req.assetBundle was null (likely causes: bundle corruption, not enough disk space)";
    load.reset(); // it has the downloaded bytes
}

Routine BundleRequest::Claim() {
    BundlePreemptiveDownloader& downloader = BundlePreemptiveDownloader::Instance();
    ProgressWatch watch(ThriftServer::downloadTimeout);
    load = downloader.TakeOverDownload(platformBundle);
    // A load that was taken over brings its claim along, and a retry still has its own, so neither
    // claims a second time.
    while (!load && !bundleIsClaimed && !bundleManager->ClaimBundle(platformBundle)) {
        L::Working("- Couldn't claim; wait and try again");
        co_await NextFrame();
        if (referenceCount == 0)
            co_return;
        // With a progress that stays at 0, the watch acts as a plain timer: a claim that is
        // refused for longer than the timeout makes the request count as held up.
        isHeldUp = watch.HasStalled(0);
        load = downloader.TakeOverDownload(platformBundle);
    }
    bundleIsClaimed = true;
    isHeldUp = false;
}

void BundleRequest::Destroy() {
    for (const auto& dependency : dependencies)
        dependency->Release();
    // Unmounts before the claim is released, since from then on another version may be claimed and
    // loaded.
    if (assetBundle)
        Resources::Unmount(*assetBundle);
    if (bundleIsClaimed)
        bundleManager->ReleaseBundle(platformBundle);
}

} // namespace Quarrow::Vexa
