// Plays a story-video feed on a screen. The template widgets/VideoCard has one on its root:
//
//     videoBehaviour->Init(App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::HomePlayer));
//     videoBehaviour->SetCurrentVideoSelectionMode(VideoSelectionMode::AllVideoList);
//     videoBehaviour->Play(settings.videosUrl);
#pragma once

#include "backend/video/QuarrowAssets.h"
#include "ui/video/BaseVideoPlayer.h"

#include <optional>

namespace Quarrow::Vexa {

class UIToggleWidget;
class VideoListController;
class VideoTitleController;

/// Whether the player has chosen the video, or the list has moved on to it.
enum class PlayMode { Manual, Automatic };

enum class VideoSelectionMode { FirstVideo, FirstVideoLoop, AllVideoList };

class VideoBehaviour : public BaseVideoPlayer {
public:
    Event<Ref<VideoBehaviour>, const StoryMedia&> OnVideoStarted, OnVideoFinished;

    /// A template may leave out videoListController.
    static void Fields(FieldList& f);

    VideoSelectionMode CurrentVideoSelectionMode() const { return videoSelectionMode; }
    void SetCurrentVideoSelectionMode(VideoSelectionMode mode) { videoSelectionMode = mode; }
    PlayMode CurrentPlayMode() const { return playMode; }
    bool UsingListContainer() const { return videoListController && videoListEnabled; }
    bool VideoListEnabled() const { return videoListEnabled; }
    void SetVideoListEnabled(bool value);

    using BaseVideoPlayer::Play;
    /// Resumes a paused video. Otherwise it fetches the feed, repeatedly until that contains a video, and plays it.
    /// After a video that can't be played, it waits a moment and goes on to the next.
    virtual void Play(const std::string& url);
    virtual void PauseVideo();
    void Stop() override;
    /// Returns to the state after creation, except for the position in the list.
    void ResetPlayer() override;
    void MuteOrUnmute(bool muted) override;

    Routine RefreshVideoList();
    /// Takes the videos of a feed. Those without a rendition are left out.
    void SetupVideos(std::optional<QuarrowAssets> assets, bool success);
    static std::vector<StoryMedia> GetVideoList(const QuarrowAssets& assets);
    static std::vector<StoryMedia> GetVideoListWithTag(const QuarrowAssets& assets, std::string_view tagName);

protected:
    void Setup() override;
    virtual void PlayVideo();
    /// The position in milliseconds at which the next video starts.
    virtual float GetPlayerStartTime() { return lastVideoPlayTime; }

private:
    Routine PlayRoutine();
    Routine PlayLater();
    void TakeVideoList(std::vector<StoryMedia> videos);
    void PlayNextVideo();
    void ResumeLastVideo();
    void PrepareCurrentVideo();
    void HandleVideoReady();
    void HandleVideoEnd();
    void HandleVideoError();
    void OnTitleClicked(Ref<VideoTitleController> row);
    void EnableListContainer(bool enable);
    void RebuildTitles();
    /// The name of this component's routines in the CoroutineManager, where they go on while the screen is inactive.
    std::string RoutineGroup(std::string_view kind) const;

    Ref<SceneObject> loadingGO;
    Ref<UIToggleWidget> muteToggleWidget;
    Ref<VideoListController> videoListController;
    VideoSelectionMode videoSelectionMode = VideoSelectionMode::FirstVideo;
    bool videoListEnabled = false;
    std::int32_t videoListRetryDelayMs = 2000;

    std::vector<StoryMedia> videoList;
    std::int32_t videoIndex = 0;
    StoryMedia currentVideo;
    PlayMode playMode = PlayMode::Automatic;
    bool moveToNextVideo = true, titlesMatchList = false;
};

} // namespace Quarrow::Vexa
