#include "backend/content/BundleRequest.h"

#include "app/log/L.h"
#include "backend/DownloadRetries.h"
#include "backend/ProgressWatch.h"
#include "backend/content/BundleManager.h"
#include "backend/content/BundlePreemptiveDownloader.h"
#include "backend/content/PrebundledContent.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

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
    for (const auto& dependency : dependencies)
        dependency->Retain();
}

bool BundleRequest::IsPrebundled() const {
    return std::ranges::count(PrebundledContent::bundles, std::string_view(platformBundle.path)) > 0;
}

bool BundleRequest::IsCached() const {
    return BundleCache::Current().Has(fullUrl, std::uint32_t(platformBundle.crc));
}

void BundleRequest::Release() {
    if (--referenceCount == 0 && bundleManager)
        bundleManager->NeedUpdate();
}

Routine BundleRequest::Execute() {
    L::Group(BundleManager::ClassName, "Start downloading bundle: " + identifierKey);
    DownloadRetries retries;
    for (;;) {
        co_await Download();
        if (error.empty())
            break;
        Log::Error(Format("Error ({3}) downloading asset bundle {0}: '{1}' from '{2}'", identifierKey, error, source,
                          retries.AttemptCount() + 1));
        co_await retries.WaitAfterFailure(error == timeoutError);
    }
    for (const auto& dependency : dependencies)
        co_await Until([&] { return dependency->Done() || referenceCount == 0; });
    Resources::Mount(assetBundle);
    done = true;
}

Routine BundleRequest::Download() {
    const bool isCached = IsCached(), isPacked = !isCached && IsPrebundled();
    source = isPacked ? std::string(PrebundledContent::bundleBase) + platformBundle.path : fullUrl;
    if (isPacked)
        Log::Info("Using prebundled bundle " + identifierKey);
    else if (!isCached)
        Log::Info(Format("Downloading bundle {0} ({1:N0}kb)", identifierKey, platformBundle.size / 1024));
    L::Working("Try claim/download " + source);

    BundlePreemptiveDownloader& downloader = BundlePreemptiveDownloader::Instance();
    std::optional<BundleLoad> load = downloader.TakeOverDownload(platformBundle);
    while (!load && !bundleIsClaimed && !bundleManager->ClaimBundle(platformBundle)) {
        L::Working("- Couldn't claim; wait and try again");
        co_await NextFrame();
        load = downloader.TakeOverDownload(platformBundle);
    }
    bundleIsClaimed = true;
    L::Working(load ? "- Already claimed" : "- Claimed! start downloading");
    if (!load)
        load = BundleLoad::Start(source, std::uint32_t(platformBundle.crc));

    ProgressWatch watch(ThriftServer::downloadTimeout);
    co_await Until([&] { return load->IsDone() || (!isCached && !isPacked && watch.HasStalled(load->Progress())); });
    assetBundle = load->Bundle();
    error = load->IsDone() ? load->Error() : timeoutError;
    if (error.empty() && !assetBundle)
        error = "req.assetBundle was null (likely causes: bundle corruption, not enough disk space)";
}

void BundleRequest::Destroy() {
    for (const auto& dependency : dependencies)
        dependency->Release();
    if (done)
        Resources::Unmount(*assetBundle);
    if (bundleIsClaimed)
        bundleManager->ReleaseBundle(platformBundle);
}

} // namespace Quarrow::Vexa
