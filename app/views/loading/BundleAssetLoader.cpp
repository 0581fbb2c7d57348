/*
 * Keeps one bundle request per asset path, from queuing to release. Hold puts a request in the
 * map, WaitForLoad waits for those queued so far, and Find reads their values. Ids are turned into
 * paths through the active configuration, so an asset queued by id can also be got by path.
 */
#include "app/views/loading/BundleAssetLoader.h"

#include "backend/ConfigManager.h"
#include "runtime/core/Log.h"

namespace Quarrow::Vexa {

BundleAssetLoader::~BundleAssetLoader() {
    if (!requests.empty())
        Log::Warning("AssetLoader (" + name + ") ReleaseAll needs to be explicitly called!");
    ReleaseAll();
}

const Config::Asset& BundleAssetLoader::Configured(const std::string& assetId) {
    const Config::Asset* asset = ConfigManager::Active().assets.Find(assetId);
    if (!asset)
        throw VexaException("asset missing: " + assetId);
    return *asset;
}

void BundleAssetLoader::Hold(std::shared_ptr<AssetRequestBase> request) {
    if (started)
        Log::Warning("TemplateAssetLoader.QueueAsset called after WaitForLoad");
    requests[request->AssetPath()] = request;
}

Routine BundleAssetLoader::WaitForLoad() {
    started = true;
    // A copy, because the map may change while the coroutine is suspended. Assets queued later are
    // not waited for.
    const auto queued = requests;
    // Each bundle gets a new attempt before the first wait, so that an old hold-up isn't taken at
    // once for a failure of this load.
    for (const auto& [path, request] : queued)
        request->BundleRequest()->TryAgain();
    for (const auto& [path, request] : queued) {
        // A bundle that is held up may never finish, so that ends the wait too, and the check
        // below tells the two outcomes apart.
        co_await Until([&] { return request->Done() || request->BundleRequest()->IsHeldUp(); });
        if (!request->Done())
            throw ContentUnavailable("Can't load " + path
                                     + ": its bundle can't be downloaded, or another version of it is in use");
    }
    done = true;
}

std::any BundleAssetLoader::Find(const AssetKind& kind, const std::string& path) {
    const auto request = requests.find(path);
    if (request == requests.end())
        throw VexaException("Asset request not added with AddSync:" + path);
    if (request->second->Kind().type != kind.type || !request->second->Value().has_value())
        throw VexaException("ContentLoader failed for " + path);
    return request->second->Value();
}

std::any BundleAssetLoader::FindById(const AssetKind& kind, const VEXA::Text& assetId) {
    if (assetId.IsAbsent())
        throw VexaException("null asset id");
    // An empty id is a valid way to ask for nothing and never reaches the configuration, unlike an
    // absent one, which throws.
    return assetId.empty() ? std::any() : Find(kind, Configured(assetId).assetPath);
}

void BundleAssetLoader::ReleaseAsset(const std::string& path) {
    if (const auto request = requests.extract(path))
        request.mapped()->Release(true);
}

void BundleAssetLoader::ReleaseAll() {
    // The map is emptied before the first release, so a second call, such as the one from the base
    // destructor, finds nothing to release again.
    for (const auto& [path, request] : std::exchange(requests, {}))
        request->Release(true);
}

} // namespace Quarrow::Vexa
