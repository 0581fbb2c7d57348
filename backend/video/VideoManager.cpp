/*
 * Keeps one player for each id from its first request until it is destroyed or Initialize empties
 * the map; stopping closes players but keeps their entries.
 */
#include "backend/video/VideoManager.h"

#include "base/Enumeration.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

void VideoManager::Initialize(const ManagerData& settings) {
    BaseManager::Initialize(settings);
    videoPlayers.clear();
}

Ref<VideoPlayer> VideoManager::GetOrCreateVideoPlayer(VideoPlayerId videoPlayerId) {
    Ref<VideoPlayer>& player = videoPlayers[videoPlayerId];
    // Null for an id that was just inserted, and also for a player destroyed elsewhere, which is
    // then replaced under the same id.
    if (!player)
        player = SceneObject::Create(NameOf(videoPlayerId), Object())->AddComponent<VideoPlayer>();
    return player;
}

void VideoManager::DestroyVideoPlayer(VideoPlayerId videoPlayerId) {
    if (const auto entry = videoPlayers.extract(videoPlayerId)) {
        entry.mapped()->Close();
        entry.mapped()->Object().Destroy();
    }
}

void VideoManager::StopAllVideoPlayers() {
    for (const auto& [id, player] : videoPlayers)
        player->Close();
}

} // namespace Quarrow::Vexa
