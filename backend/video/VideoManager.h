// Owns the video players of the screens, so that a paused video survives when its screen's view is closed.
#pragma once

#include "app/core/BaseManager.h"
#include "runtime/video/VideoPlayer.h"

#include <map>

namespace Quarrow::Vexa {

enum class VideoPlayerId { OnboardingPlayer, HomePlayer, FtuePlayer, ZentidePlayer, ZentideEndPlayer };

class VideoManager : public BaseManager<> {
public:
    void Initialize(const ManagerData& settings) override;

    /// Each player is on an object of its own, which is named after the id.
    Ref<VideoPlayer> GetOrCreateVideoPlayer(VideoPlayerId videoPlayerId);
    void DestroyVideoPlayer(VideoPlayerId videoPlayerId);
    void StopAllVideoPlayers();

private:
    std::map<VideoPlayerId, Ref<VideoPlayer>> videoPlayers;
};

} // namespace Quarrow::Vexa
