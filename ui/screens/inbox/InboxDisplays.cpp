/*
 * Looks up a message's display in the active configuration, and collects the asset id and template
 * prefetches of its preview or full form for a screen to load. Both forms go through one helper
 * that only appends.
 */
#include "ui/screens/inbox/InboxDisplays.h"

#include "app/log/L.h"
#include "app/views/loading/ViewAssets.h"
#include "backend/ConfigManager.h"
#include "protocol/profile.h"

namespace Quarrow::Vexa {

namespace {

void AddAssets(const std::string& id, const std::vector<Config::TemplatePrefetch>& prefetches, ViewAssets& assets) {
    assets.AssetIds.push_back(id);
    // Appending keeps what earlier calls gathered: the details screen adds preview and full assets
    // to one object, and the inbox adds one display after another.
    assets.Prefetches.insert(assets.Prefetches.end(), prefetches.begin(), prefetches.end());
}

} // namespace

const Config::InboxDisplay* DisplayOf(const Profile::InboxMessage& message) {
    const Config::InboxDisplay* display = ConfigManager::Active().inboxDisplays.Find(message.inboxDisplayId);
    if (!display)
        L::Warning("Inbox message " + message.inboxMessageId + " has an unknown display: " + message.inboxDisplayId);
    return display;
}

void AddPreviewAssets(const Config::InboxDisplay& display, ViewAssets& assets) {
    AddAssets(display.previewAssetId, display.previewTemplatePrefetch, assets);
}

void AddFullAssets(const Config::InboxDisplay& display, ViewAssets& assets) {
    AddAssets(display.fullAssetId, display.fullTemplatePrefetch, assets);
}

} // namespace Quarrow::Vexa
