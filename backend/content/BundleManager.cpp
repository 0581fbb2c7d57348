/*
 * Moves requests for bundles and assets through lists, from pending to running to done, while a
 * map by key lets equal requests be shared. An asset first waits for its bundle. Releasing an
 * asset only sets a flag; DoUpdate, run from LateUpdate or when a load ends, drops what has no
 * holder and fills the free places. The caches hold references of their own, so a cached asset
 * counts as held.
 */
#include "backend/content/BundleManager.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "config/Bundles.h"
#include "runtime/core/Log.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Vexa {

namespace {

/// Moves the requests that pass the test to the end of another list, the last one first.
template <class Requests, class Test>
void MoveThose(Requests& from, Requests& to, Test test) {
    // Going backwards keeps the indices still to come valid after an erase. From [a, b, c] with a
    // and c passing, c and then a are appended and b stays.
    for (std::size_t index = from.size(); index-- > 0;)
        if (test(*from[index])) {
            to.push_back(from[index]);
            from.erase(from.begin() + std::ptrdiff_t(index));
        }
}

template <class Request, class RequestsByKey>
bool DropIfUnreferenced(const std::shared_ptr<Request>& request, RequestsByKey& all) {
    if (request->ReferenceCount() > 0)
        return false;
    all.erase(request->IdentifierKey());
    request->Destroy();
    return true;
}

/// The last one comes first, because its end may leave an earlier one without a holder.
template <class Requests, class RequestsByKey>
void DropUnreferenced(Requests& requests, RequestsByKey& all) {
    for (std::size_t index = requests.size(); index-- > 0;)
        if (DropIfUnreferenced(requests[index], all))
            requests.erase(requests.begin() + std::ptrdiff_t(index));
}

} // namespace

// Requests

const std::string& BundleManager::GetBasePath() {
    const auto& paths = ConfigManager::Active().bundlePaths;
    if (!paths)
        throw VexaException("The configuration has no bundle paths");
    return paths->androidPath;
}

std::shared_ptr<BundleRequest> BundleManager::GetBundle(const std::string& bundleId) {
    const Config::Data& data = ConfigManager::Active();
    // The ids are looked up before any bundle is queued, so a missing one throws without leaving
    // half of the bundles in the queue.
    std::vector<const Config::PlatformBundle*> bundles; // the wanted one comes last
    for (const std::string& id : Config::BundleAndDependencies(data, bundleId))
        if (!bundles.emplace_back(data.androidBundles.Find(id)))
            throw VexaException("The configuration has no bundle \"" + id + "\"");

    const std::string key = BundleRequest::MakeIdentifierKey(*bundles.back());
    if (!bundlesAll.contains(key))
        for (const Config::PlatformBundle* bundle : bundles)
            QueueBundle(*bundle);
    const auto& request = bundlesAll.at(key);
    request->Retain();
    return request;
}

void BundleManager::QueueBundle(const Config::PlatformBundle& bundle) {
    const std::string key = BundleRequest::MakeIdentifierKey(bundle);
    if (bundlesAll.contains(key))
        return;
    const auto& configured = ConfigManager::Active().androidBundles;
    BundleRequest::Dependencies dependencies;
    for (const std::string& id : bundle.dependencies)
        if (const auto known = bundlesAll.find(BundleRequest::MakeIdentifierKey(*configured.Find(id)));
            known != bundlesAll.end()) // always, unless they depend on each other
            dependencies.push_back(known->second);
    const auto request = std::make_shared<BundleRequest>(bundle, GetBasePath() + bundle.path, dependencies, this);
    if (consent.IsNeeded() && !request->IsPrebundled() && !request->IsCached())
        consent.Count(bundle.size);
    L::Group(ClassName, "Queue bundle [" + key + "]");
    bundlesAll[key] = request;
    bundlesPending.push_back(request);
    // An update at once could drop the wanted bundle, which GetBundle retains only after this.
    NeedUpdate();
}

BundleManager::SharedAsset BundleManager::Share(const SharedAsset& wanted) {
    const auto [entry, isNew] = assetsAll.try_emplace(wanted->IdentifierKey(), wanted);
    if (isNew) {
        assetsWaiting.push_back(wanted);
        NeedUpdate();
    } else {
        // The surplus request took a bundle reference in GetAsset, which goes back here. A second
        // request for one asset thus takes the bundle's count from 1 to 2 and back to 1, while the
        // asset's own becomes 2.
        wanted->BundleRequest()->Release();
    }
    entry->second->Retain();
    return entry->second;
}

// Claims

bool BundleManager::ClaimBundle(const Config::PlatformBundle& bundle) {
    // With version 7 claimed, another claim of 7 just returns false, while a claim of 9 also sets
    // bundlesBlocked, so that the next LateUpdate frees what it can.
    const auto [claim, isNew] = bundles2Crc.try_emplace(bundle.bundleId, bundle.crc);
    if (isNew || claim->second == bundle.crc)
        return isNew;
    Log::Info(
        Format("${0} #Failed to claim bundle {1} ({2} vs {3})", ClassName, bundle.bundleId, bundle.crc, claim->second));
    NeedUpdate();
    bundlesBlocked = true;
    return false;
}

void BundleManager::ReleaseBundle(const Config::PlatformBundle& bundle) {
    const auto claim = bundles2Crc.find(bundle.bundleId);
    if (claim == bundles2Crc.end())
        return;
    if (claim->second == bundle.crc)
        bundles2Crc.erase(claim);
    else
        Log::Error(Format("#{0} #release bundle w/ non-matching CRC: {1} != {2} -- this should never happen", ClassName,
                          claim->second, bundle.crc));
}

// The update

void BundleManager::LateUpdate() {
    // This comes before the update, so that what the caches and observers release can be dropped
    // in the same call. The flag is cleared first, so a claim that fails meanwhile counts for the
    // next frame.
    if (std::exchange(bundlesBlocked, false)) {
        Log::Error(Format("#{0} #Bundles blocked; free references to unblock", ClassName));
        EmptyCaches();
        Guarded("a blocked bundle", OnBundlesBlocked);
    }
    if (std::exchange(needUpdate, false))
        DoUpdate();
}

void BundleManager::DoUpdate() {
    const auto isDone = [](const SharedRequest& request) { return request.Done(); };
    MoveThose(bundlesDownloading, bundlesDone, isDone);
    DropUnreferenced(bundlesDone, bundlesAll);
    DropUnreferenced(bundlesPending, bundlesAll);

    MoveThose(assetsLoading, assetsDone, isDone);
    DropUnreferenced(assetsDone, assetsAll);
    // There is no such sweep for assetsPending, because StartThose checks each request when its
    // turn comes.
    DropUnreferenced(assetsWaiting, assetsAll);
    MoveThose(assetsWaiting, assetsPending,
              [](const AssetRequestBase& asset) { return asset.BundleRequest()->Done(); });

    if (!consent.IsNeeded()) {
        StartThose(bundlesPending, bundlesDownloading, bundlesAll, concurrentBundleDownloads);
        DropUnreferenced(bundlesPending, bundlesAll);
    }
    // While an unload is due, no new load starts, so the running ones drain. The exchange lets
    // just one routine start for it, however many updates follow.
    if (!needsUnloadUnusedAssets)
        StartThose(assetsPending, assetsLoading, assetsAll, concurrentAssetLoads);
    else if (!std::exchange(isUnloadingUnusedAssets, true))
        StartRoutine(UnloadUnusedAssets());
}

/// A request that is done at once makes an update of its own, inside this loop.
template <class Request>
void BundleManager::StartThose(Requests<Request>& pending, Requests<Request>& running, RequestsByKey<Request>& all,
                               std::size_t most) {
    // A request leaves the pending list and joins the running ones before it starts, because an
    // update nested in the start goes through the same lists. The sizes are read again each time
    // round, so a place freed that way is filled at once.
    while (running.size() < most && !pending.empty()) {
        const std::shared_ptr<Request> next = pending.front();
        pending.erase(pending.begin());
        if (DropIfUnreferenced(next, all))
            continue;
        running.push_back(next);
        StartRoutine(Run(next));
    }
}

template <class Request>
Routine BundleManager::Run(std::shared_ptr<Request> request) {
    co_await request->Execute();
    // Updating now, rather than late in the frame, hands the free place straight to the next
    // request.
    DoUpdate();
}

// Unused assets

void BundleManager::NeedsUnloadUnusedAssets() {
    needsUnloadUnusedAssets = true;
    NeedUpdate();
}

Routine BundleManager::WaitForUnloadUnusedAssets() {
    NeedsUnloadUnusedAssets();
    co_await Until([this] { return !needsUnloadUnusedAssets; });
}

Routine BundleManager::UnloadUnusedAssets() {
    co_await Until([this] { return assetsLoading.empty(); });
    Resources::UnloadUnused<Sprite>();
    // Both flags fall before the observers run. One of them may ask for another unload, which
    // couldn't start while isUnloadingUnusedAssets was set.
    needsUnloadUnusedAssets = isUnloadingUnusedAssets = false;
    NeedUpdate();
    UnloadUnusedAssetObservers();
}

// Caches

void BundleManager::ConfigChanged() {
    L::Group(ClassName, "Config Changed");
    const Config::Data& data = ConfigManager::Active();
    EmptyCaches();
    cache.clear();
    // An asset that leaves a cache is released without promotion, or it would go straight back in.
    for (const auto& [id, entry] : data.assetCaches)
        cache.try_emplace(id, entry.cacheDepth, &AssetRequestBase::Retain,
                          [](const SharedAsset& asset) { asset->Release(false); });
    cacheIds.clear();
    // Types that name an unknown cache are left out, which is why CachePromote can use at()
    // without a check.
    for (const auto& [type, entry] : data.assetTypesToCache)
        if (cache.contains(entry.assetCacheId))
            cacheIds[type] = entry.assetCacheId;
    NeedUpdate();
}

void BundleManager::PurgeCache() {
    // The unload itself comes later, after DoUpdate has dropped the released requests, whose
    // values would otherwise keep their sprites in use.
    EmptyCaches();
    NeedsUnloadUnusedAssets();
}

void BundleManager::EmptyCaches() {
    for (auto& [id, requests] : cache) {
        const int depth = requests.Capacity();
        // Capacity 0 pushes out the entries, and the old depth is then restored.
        requests.ChangeCapacity(0);
        requests.ChangeCapacity(depth);
    }
}

void BundleManager::CachePromote(const SharedAsset& asset) {
    if (const auto id = cacheIds.find(asset->AssetType()); id != cacheIds.end())
        cache.at(id->second).Add(asset);
}

} // namespace Quarrow::Vexa
