/*
 * Starts a load from the game's resources for each queued id and keeps it in a map under its full
 * path. WaitForLoad awaits these loads one after another, and Find hands out their values.
 */
#include "app/views/loading/FakeBundleAssetLoader.h"

#include "app/core/VexaException.h"
#include "app/log/L.h"

namespace Quarrow::Vexa {

FakeBundleAssetLoader::FakeBundleAssetLoader(const std::vector<std::string>& templateAssetIds) {
    for (const std::string& id : templateAssetIds)
        QueueAsset<SceneObject>(id);
}

void FakeBundleAssetLoader::Queue(const AssetKind& kind, const std::string& assetId) {
    // The id UIInboxView, for example, becomes the path UI/UIInboxView. FindById adds the same
    // prefix, while Find expects a path that already has it.
    const std::string path = std::string(ViewsPath) + assetId;
    if (resourceRequests.contains(path))
        throw VexaException(path + " is queued already");
    resourceRequests.emplace(path, kind.startLoad(path));
}

Routine FakeBundleAssetLoader::WaitForLoad() {
    // A copy, so that queuing more assets during a wait can't disturb the loop.
    const auto queued = resourceRequests;
    for (const auto& request : queued)
        co_await request.second;
}

std::any FakeBundleAssetLoader::Find(const AssetKind& kind, const std::string& path) {
    if (const auto request = resourceRequests.find(path); request != resourceRequests.end())
        return request->second.Value();
    L::Error("No " + NameOfType(kind.type) + " was queued at " + path);
    return kind.load(path);
}

std::any FakeBundleAssetLoader::FindById(const AssetKind& kind, const VEXA::Text& assetId) {
    return Find(kind, std::string(ViewsPath) + assetId);
}

} // namespace Quarrow::Vexa
