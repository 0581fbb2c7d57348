// The part of BundleManager that loads, unloads and caches assets.
#include "backend/content/BundleManager.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"
#include "backend/ConfigManager.h"
#include "config/Bundles.h"
#include "protocol/config.h"
#include "runtime/drawing/Sprite.h"

namespace Quarrow::Vexa {

AssetRequestBase::Bundles BundleManager::GetBundles(const std::string& bundleId) {
    const Config::Data& data = ConfigManager::Active();
    if (!data.androidBundles.contains(bundleId))
        throw VexaException("The configuration has no bundle \"" + bundleId + "\"");

    AssetRequestBase::Bundles bundles;
    for (const std::string& id : Config::BundleAndDependencies(data, bundleId)) {
        const Config::PlatformBundle& entry = data.androidBundles.at(id);
        const std::string key = BundleRequest::MakeIdentifierKey(entry);
        std::shared_ptr<BundleRequest> bundle = bundlesAll[key].lock();
        if (!bundle) {
            L::Group("BundleManager", "Queue bundle [" + key + "]");
            bundlesAll[key] = bundle = std::make_shared<BundleRequest>(key);
            if (userConsentNeeded && !BundleRequest::IsPrebundled(entry))
                userConsentBytes += entry.size;
        }
        bundles.push_back(bundle);
    }
    return bundles;
}

BundleManager::Request BundleManager::Share(Request wanted) {
    const auto known = std::ranges::find(assetsAll, wanted->IdentifierKey(), &AssetRequestBase::IdentifierKey);
    const Request request = known != assetsAll.end() ? *known : assetsAll.emplace_back(wanted);
    request->Retain();
    NeedUpdate();
    return request;
}

void BundleManager::LateUpdate() {
    if (std::exchange(needUpdate, false))
        DoUpdate();
}

void BundleManager::DoUpdate() {
    DropUnreferenced();
    if (!userConsentNeeded)
        StartBundles();
    if (!needsUnloadUnusedAssets)
        StartAssets();
    else if (!std::exchange(isUnloadingUnusedAssets, true))
        StartRoutine(UnloadUnusedAssets());
}

void BundleManager::DropUnreferenced() {
    std::erase_if(assetsAll, [](const Request& request) {
        if (request->ReferenceCount() > 0 || request->state == AssetRequestBase::State::Loading)
            return false;
        request->Destroy();
        return true;
    });
    std::erase_if(bundlesAll, [](const auto& entry) { return entry.second.expired(); });
}

void BundleManager::StartBundles() {
    for (const auto& [key, bundle] : bundlesAll)
        bundle.lock()->done = true;
}

void BundleManager::StartAssets() {
    for (const Request& request : assetsAll)
        if (request->CanLoad() && LoadingCount() < concurrentAssetLoads)
            StartRoutine(Load(request));
}

int BundleManager::LoadingCount() const {
    return int(std::ranges::count(assetsAll, AssetRequestBase::State::Loading, &AssetRequestBase::state));
}

Routine BundleManager::Load(Request request) {
    request->state = AssetRequestBase::State::Loading;
    const AssetLoad load = request->Kind().startLoad(request->AssetPath());
    co_await load;
    request->value = load.Value();
    request->state = AssetRequestBase::State::Done;
    DoUpdate();
}

void BundleManager::NeedsUnloadUnusedAssets() {
    needsUnloadUnusedAssets = true;
    NeedUpdate();
}

Routine BundleManager::WaitForUnloadUnusedAssets() {
    NeedsUnloadUnusedAssets();
    co_await Until([this] { return !needsUnloadUnusedAssets; });
}

Routine BundleManager::UnloadUnusedAssets() {
    co_await Until([this] { return LoadingCount() == 0; });
    Resources::UnloadUnused<Sprite>();
    needsUnloadUnusedAssets = isUnloadingUnusedAssets = false;
    NeedUpdate();
    UnloadUnusedAssetObservers();
}

void BundleManager::ConfigChanged() {
    L::Group("BundleManager", "Config Changed");
    const Config::Data& data = ConfigManager::Active();
    const auto& settings = data.androidDownloadSettings;
    contentDownloadSettings = settings ? std::make_shared<Config::ContentDownloadSettings>(*settings) : nullptr;

    EmptyCaches();
    cache.clear();
    for (const auto& [id, entry] : data.assetCaches)
        cache.try_emplace(id, entry.cacheDepth, &AssetRequestBase::Retain,
                          [](const Request& request) { request->Release(false); });
    cacheIds.clear();
    for (const auto& [type, entry] : data.assetTypesToCache)
        if (cache.contains(entry.assetCacheId))
            cacheIds[type] = entry.assetCacheId;
}

void BundleManager::PurgeCache() {
    EmptyCaches();
    NeedsUnloadUnusedAssets();
}

void BundleManager::EmptyCaches() {
    for (auto& [id, requests] : cache) {
        const int depth = requests.Capacity();
        requests.ChangeCapacity(0);
        requests.ChangeCapacity(depth);
    }
}

void BundleManager::CachePromote(const Request& request) {
    if (const auto id = cacheIds.find(request->AssetType()); id != cacheIds.end())
        cache.at(id->second).Add(request);
}

} // namespace Quarrow::Vexa
