/*
 * Drives a VideoPlayer and turns its events into calls of the On... hooks. Init has to come first,
 * since PrepareVideo and Seek use the player unchecked. PrepareVideo sets isPreparing and opens
 * the video; the Ready event then leads to BecomeReady, either directly or after a seek to the
 * start time.
 */
#include "ui/video/BaseVideoPlayer.h"

#include "app/log/L.h"
#include "runtime/scene/FieldList.h"
#include "runtime/video/VideoDisplay.h"

namespace Quarrow::Vexa {

namespace {

constexpr std::string_view playerLog = "BaseVideoPlayer";
constexpr float leastSeekMs = 1000;

std::string ClockTextOf(float timeMs) {
    // 3723004 ms becomes 01:02:03.004.
    const auto ms = std::int64_t(timeMs);
    return Format("{0:D2}:{1:D2}:{2:D2}.{3:D3}", ms / 3'600'000, ms / 60'000 % 60, ms / 1000 % 60, ms % 1000);
}

} // namespace

void BaseVideoPlayer::Fields(FieldList& f) {
    f("videoDisplay", &BaseVideoPlayer::videoDisplay);
}

void BaseVideoPlayer::Init(Ref<VideoPlayer> mediaPlayer) {
    player = mediaPlayer;
    videoDisplay->player = player;
    player->OnEvent.Add(this, &BaseVideoPlayer::HandlePlayerEvent);
    Setup();
}

void BaseVideoPlayer::ResetPlayer() {
    Stop();
    // Has to follow Stop, which may store the current position here.
    lastVideoPlayTime = 0;
    isInitialized = isPreparing = false;
}

void BaseVideoPlayer::Stop() {
    if (!player)
        return;
    // The position is read before Close. If nothing is playing, the one stored earlier stays.
    if (IsPlaying())
        lastVideoPlayTime = GetVideoPlayerTime();
    L::Group(playerLog, Format("Video Stoppped Setting LastPlayedTime: {0}", lastVideoPlayTime));
    player->Close();
}

void BaseVideoPlayer::PrepareVideo(const std::string& url, bool playAtOnce, bool looping, float startMs) {
    isPreparing = true;
    startTimeMs = startMs;
    player->Open(url, playAtOnce);
    // isMuted outlasts a single video and may have been set before there was a player, so it is
    // applied again here.
    MuteOrUnmute(isMuted);
    SetLooping(looping);
}

void BaseVideoPlayer::MuteOrUnmute(bool muted) {
    if (player)
        player->muted = muted;
    isMuted = muted;
}

void BaseVideoPlayer::Seek(float timeMs) {
    L::Group(playerLog, Format("Seeking video player to {0} ({1} ms)", ClockTextOf(timeMs), timeMs));
    player->Seek(timeMs);
}

void BaseVideoPlayer::HandlePlayerEvent(VideoEvent eventType, VideoError errorCode) {
    switch (eventType) {
    case VideoEvent::Ready:
        HandleReadyToPlay();
        break;
    case VideoEvent::SeekFinished:
        L::Group(playerLog, "Video finished seeking");
        OnSeekFinished();
        // While preparing, the end of a seek completes the preparation. Later seeks only reach
        // OnSeekFinished.
        if (isPreparing)
            BecomeReady();
        break;
    case VideoEvent::Finished:
        L::Group(playerLog, "Video reached end of content");
        OnContentEndReached();
        break;
    case VideoEvent::Error:
        L::Error(playerLog, Format("An Error occurred with the VideoPlayer: {0}", int(errorCode)));
        OnPlaybackFailed();
        break;
    }
}

void BaseVideoPlayer::HandleReadyToPlay() {
    if (!isPreparing)
        return L::Warning(playerLog, "ReadyToPlay Event triggered without calling PrepareVideo");
    L::Group(playerLog, "Video Player ready to play");
    // A start at 5000 ms seeks first and becomes ready at SeekFinished; one at 400 ms is ready now
    // and plays from the beginning.
    if (startTimeMs >= leastSeekMs)
        Seek(startTimeMs);
    else
        BecomeReady();
}

void BaseVideoPlayer::BecomeReady() {
    // Cleared before the hook, so that a PrepareVideo called from there keeps its own flag.
    isPreparing = false;
    OnReadyToPlay();
}

} // namespace Quarrow::Vexa
