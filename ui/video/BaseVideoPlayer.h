// Controls a video player for a screen. It prepares a video at a start position, and remembers where the video was
// stopped.
#pragma once

#include "app/Names.h"
#include "runtime/video/VideoPlayer.h"

namespace Quarrow::Runtime {
class VideoDisplay;
}

namespace Quarrow::Vexa {

class BaseVideoPlayer : public Component {
public:
    Event<> OnContentEndReached, OnReadyToPlay, OnSeekFinished, OnPlaybackFailed;

    static void Fields(FieldList& f);

    /// Must be called once, when the view is initialised.
    void Init(Ref<VideoPlayer> mediaPlayer);

    bool IsPlayerSet() const { return bool(player); }
    bool IsPlaying() const { return player && player->IsPlaying(); }
    bool IsPaused() const { return player && player->IsPaused(); }
    bool IsFinished() const { return player && player->IsFinished(); }
    /// True from PrepareVideo until the video has reached its start position.
    bool IsPreparing() const { return isPreparing; }
    bool IsPrepared() const { return !isPreparing && player && player->IsPrepared(); }
    bool HasLastVideoPlayTime() const { return lastVideoPlayTime > 0; }
    /// The present position in milliseconds.
    float GetVideoPlayerTime() const { return player ? float(player->PositionMs()) : 0; }

    virtual void ResetPlayer();
    /// Closes the video, and remembers its position if it was playing.
    virtual void Stop();
    /// Opens a video at a start position, and then raises OnReadyToPlay. A position within the first second counts as
    /// the beginning.
    virtual void PrepareVideo(const std::string& url, bool playAtOnce, bool looping, float startMs);
    virtual void MuteOrUnmute(bool muted);
    void Play() { player->Play(); }
    void Pause() { player->Pause(); }
    void Seek(float timeMs);
    void SetLooping(bool looping) { player->loop = looping; }
    void ClearLastVideoPlayTime() { lastVideoPlayTime = 0; }

protected:
    virtual void Setup() {}

    /// Whether a usable feed has arrived.
    bool isInitialized = false;
    bool isMuted = false;
    std::string cmsUrl;
    float lastVideoPlayTime = 0;

private:
    void HandlePlayerEvent(VideoEvent eventType, VideoError errorCode);
    void HandleReadyToPlay();
    void BecomeReady();

    Ref<VideoDisplay> videoDisplay;
    Ref<VideoPlayer> player;
    bool isPreparing = false;
    float startTimeMs = 0;
};

} // namespace Quarrow::Vexa
