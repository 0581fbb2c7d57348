/*
 * Turns a feed URL into a run of videos on the base class's player. Play starts a routine that
 * fetches the feed into videoList and prepares one video; the ready event then starts playback,
 * and the end or failure event decides what follows. moveToNextVideo carries that decision to the
 * next PlayRoutine: true takes the video at videoIndex, false prepares currentVideo again. The
 * routines run in the CoroutineManager under names of their own, so they have to be stopped by
 * name when the video is paused or stopped.
 */
#include "ui/video/VideoBehaviour.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/core/CoroutineManager.h"
#include "app/device/GetJson.h"
#include "app/log/L.h"
#include "runtime/scene/FieldList.h"
#include "ui/video/VideoListController.h"
#include "ui/widgets/UIToggleWidget.h"

#include <algorithm>
#include <filesystem>

namespace Quarrow::Vexa {

namespace {

const Registered<VideoBehaviour> registeredVideoBehaviour;

constexpr std::string_view behaviourLog = "VideoBehaviour";
constexpr std::string_view playRoutines = "Play", fetchRoutines = "Fetch", retryRoutines = "Retry";

} // namespace

// Fields is static, so the base's fields are bound only through this explicit call.
void VideoBehaviour::Fields(FieldList& f) {
    BaseVideoPlayer::Fields(f);
    f("loadingGO", &VideoBehaviour::loadingGO)("muteToggleWidget", &VideoBehaviour::muteToggleWidget);
    f("videoListController", &VideoBehaviour::videoListController);
    f("videoSelectionMode", &VideoBehaviour::videoSelectionMode)("videoListEnabled", &VideoBehaviour::videoListEnabled);
    f("videoListRetryDelayMs", &VideoBehaviour::videoListRetryDelayMs);
}

void VideoBehaviour::Setup() {
    if (videoListController)
        videoListController->OnSelectTitle.Add(this, &VideoBehaviour::OnTitleClicked);
    OnReadyToPlay.Add(this, &VideoBehaviour::HandleVideoReady);
    OnContentEndReached.Add(this, &VideoBehaviour::HandleVideoEnd);
    OnPlaybackFailed.Add(this, &VideoBehaviour::HandleVideoError);
    // The list stays hidden until PlayRoutine has a feed to show in it.
    EnableListContainer(false);
}

void VideoBehaviour::SetVideoListEnabled(bool value) {
    videoListEnabled = value;
    EnableListContainer(value);
}

void VideoBehaviour::EnableListContainer(bool enable) {
    L::Group(behaviourLog, Format("Enabling List Container: {0}", enable));
    if (videoListController)
        videoListController->Object().SetActive(enable);
}

// The instance id keeps two components from stopping each other's routines: kind "Play" with id 42
// gives "VideoPlay42".
std::string VideoBehaviour::RoutineGroup(std::string_view kind) const {
    return Format("Video{0}{1}", kind, Object().InstanceId());
}

void VideoBehaviour::Play(const std::string& url) {
    cmsUrl = url;
    App().CoroutineManager()->Play(RoutineGroup(playRoutines), PlayRoutine());
}

Routine VideoBehaviour::PlayRoutine() {
    if (IsPaused()) {
        Play();
        co_return;
    }
    // A video that is prepared and hasn't ended needs no second start, so a repeated Play leaves
    // it alone.
    if (IsPrepared() && !IsFinished())
        co_return;

    co_await RefreshVideoList();
    // A failed fetch leaves isInitialized as it was. If an earlier feed has set it, the old list
    // plays on; otherwise the whole of Play is tried again after the delay.
    if (!isInitialized) {
        co_await PlayLater();
        co_return;
    }
    EnableListContainer(UsingListContainer());
    muteToggleWidget->ShowState(!isMuted);
    if (moveToNextVideo)
        PlayNextVideo();
    else
        ResumeLastVideo();
}

// Runs both inside PlayRoutine, when there is no feed yet, and by itself in the retry group after
// a playback failure. Dividing by 1000.0 keeps fractions: 1500 ms waits 1.5 s, not 1 s.
Routine VideoBehaviour::PlayLater() {
    co_await Seconds(videoListRetryDelayMs / 1000.0);
    Play(cmsUrl);
}

void VideoBehaviour::PauseVideo() {
    App().CoroutineManager()->Stop(RoutineGroup(playRoutines));
    App().CoroutineManager()->Stop(RoutineGroup(retryRoutines));
    App().CoroutineManager()->Stop(RoutineGroup(fetchRoutines));
    // A video that is still preparing has no playback to pause, so it is closed. moveToNextVideo
    // is already false by then, so the next Play prepares the same video again.
    if (IsPreparing()) {
        L::Group(behaviourLog, "Video Stopped Because its still preparing");
        BaseVideoPlayer::Stop();
    } else if (!IsPlaying()) {
        L::Warning(behaviourLog, "Unexpected video player state");
    } else {
        L::Group(behaviourLog, "Video Paused");
        Pause();
    }
}

void VideoBehaviour::Stop() {
    BaseVideoPlayer::Stop();
    App().CoroutineManager()->Stop(RoutineGroup(playRoutines));
    App().CoroutineManager()->Stop(RoutineGroup(retryRoutines));
}

// With moveToNextVideo set, the next Play takes a video from the new list instead of resuming
// currentVideo. The empty list also makes TakeVideoList keep videoIndex: after a reset at index 2,
// the third video of the new feed comes next.
void VideoBehaviour::ResetPlayer() {
    L::Group(behaviourLog, "Reset video player");
    BaseVideoPlayer::ResetPlayer();
    moveToNextVideo = true;
    videoList.clear();
}

void VideoBehaviour::MuteOrUnmute(bool muted) {
    L::Group(behaviourLog, "Mute or unmute");
    if (!IsPlayerSet())
        return;
    BaseVideoPlayer::MuteOrUnmute(muted);
    // The toggle shows whether the sound is on, hence the negation.
    muteToggleWidget->ShowState(!muted);
}

// The list

Routine VideoBehaviour::RefreshVideoList() {
    loadingGO->SetActive(true);
    // The fetch may outlast this component, so the callback holds a Ref and does nothing once the
    // component is gone.
    const auto deliver = [self = Ref(this)](std::optional<QuarrowAssets> assets, bool success) {
        if (self)
            self->SetupVideos(std::move(assets), success);
    };
    co_await App().CoroutineManager()->Play(RoutineGroup(fetchRoutines), GetJson<QuarrowAssets>(cmsUrl, deliver));
}

// The early returns leave isInitialized and videoList untouched, which lets PlayRoutine fall back
// on an earlier feed.
void VideoBehaviour::SetupVideos(std::optional<QuarrowAssets> assets, bool success) {
    if (!success || !assets)
        return L::Group(behaviourLog, "Couldn't load videos, check the endpoint! --- Retryng");
    std::erase_if(assets->storyMedias, [](const StoryMedia& media) { return media.assets.empty(); });
    const std::vector<StoryMedia> videos = GetVideoList(*assets);
    if (videos.empty())
        return L::Group(behaviourLog, "Couldn't play videos, there are no videos available in URL: " + cmsUrl);

    isInitialized = true;
    // The first tag of the first video selects the list. With A [news], B [sport], C [news, sport]
    // and D [sport, news], A and C remain, as only the first tag of each counts. If the first
    // video has no tags, the videos are taken unfiltered. Either way the first video itself is
    // kept, so the list isn't empty.
    TakeVideoList(videos.front().HasTags() ? GetVideoListWithTag(*assets, videos.front().tags.front()) : videos);
    // titlesMatchList stays false while the list is switched off, so the first feed after it is
    // switched on builds the rows even if the videos are the same.
    if (UsingListContainer() && !titlesMatchList)
        RebuildTitles();
}

std::vector<StoryMedia> VideoBehaviour::GetVideoList(const QuarrowAssets& assets) {
    using Scripts::Utils::jsonObjects::AssetType;
    std::vector<StoryMedia> videos = assets.storyMedias;
    std::erase_if(videos, [](const StoryMedia& media) { return media.type != AssetType::Videos; });
    return videos;
}

std::vector<StoryMedia> VideoBehaviour::GetVideoListWithTag(const QuarrowAssets& assets, std::string_view tagName) {
    std::vector<StoryMedia> videos = GetVideoList(assets);
    std::erase_if(videos, [&](const StoryMedia& video) { return !video.HasTags() || video.tags.front() != tagName; });
    return videos;
}

void VideoBehaviour::TakeVideoList(std::vector<StoryMedia> videos) {
    // The same videos in the same order keep the index, the remembered position and the rows. A
    // changed order counts as a new list.
    if (std::ranges::equal(videos, videoList, &StoryMedia::Equals))
        return;
    // A list that replaces another starts from its first video, since the old index and position
    // belong to the old one. An empty old list means a first feed or a reset, and then the index
    // is kept.
    if (!videoList.empty()) {
        ClearLastVideoPlayTime();
        videoIndex = 0;
    }
    videoList = std::move(videos);
    titlesMatchList = false;
}

// Needs a videoListController, so callers check UsingListContainer first. Clearing comes before
// adding because AddTitles appends.
void VideoBehaviour::RebuildTitles() {
    videoListController->ClearTitles();
    videoListController->AddTitles(videoList);
    titlesMatchList = true;
}

// From one video to the next

void VideoBehaviour::PlayNextVideo() {
    // videoIndex names the next video and isn't wrapped itself: with three videos, index 3 plays
    // the first and becomes 4. The list must not be empty, or the modulo would divide by zero.
    // currentVideo is a copy, so it outlives a replacement of the list.
    currentVideo = videoList.at(std::size_t(videoIndex++) % videoList.size());
    L::Group(behaviourLog, Format("Get Story Media: {0} Index: {1}", currentVideo.title, videoIndex));
    PrepareCurrentVideo();
    if (UsingListContainer())
        videoListController->HighlightTitle(currentVideo);
}

void VideoBehaviour::ResumeLastVideo() {
    L::Group(behaviourLog, "Resume Last Video: " + currentVideo.title);
    PrepareCurrentVideo();
}

void VideoBehaviour::PrepareCurrentVideo() {
    // A retry still waiting after a failure would otherwise call Play again during this video, for
    // example when a title is clicked in the meantime.
    App().CoroutineManager()->Stop(RoutineGroup(retryRoutines));
    moveToNextVideo = false;
    loadingGO->SetActive(true);
    const std::string url = currentVideo.GetUrlForAsset();
    // Playback isn't started by the player itself but by HandleVideoReady, so that OnVideoStarted
    // is raised with it. The looping of FirstVideoLoop is left to the player.
    PrepareVideo(url, false, videoSelectionMode == VideoSelectionMode::FirstVideoLoop, GetPlayerStartTime());
    L::Group(behaviourLog, "Preparing Video: " + currentVideo.title + " Url: " + url);
    // The name is reported without folder and extension: "clips/intro.mp4" gives "intro". playMode
    // must be set before this point to be reported correctly.
    App().Analytics()->SendContentView(
        AnalyticsContentCategory::HomeVideo, std::filesystem::path(currentVideo.originalName).stem().string(),
        playMode == PlayMode::Automatic ? AnalyticsContentTrigger::Automatic : AnalyticsContentTrigger::Manual);
}

void VideoBehaviour::HandleVideoReady() {
    loadingGO->SetActive(false);
    PlayVideo();
    // The start position is kept until the video is ready, and then dropped so that it doesn't
    // apply to a later video.
    ClearLastVideoPlayTime();
}

void VideoBehaviour::PlayVideo() {
    Play();
    OnVideoStarted(Ref(this), currentVideo);
    L::Group(behaviourLog, "Playing Video: " + currentVideo.title);
}

void VideoBehaviour::HandleVideoEnd() {
    switch (videoSelectionMode) {
    case VideoSelectionMode::AllVideoList:
        moveToNextVideo = true;
        playMode = PlayMode::Automatic;
        BaseVideoPlayer::Stop();
        // Starts before OnVideoFinished is raised, so a listener that calls Stop can still cancel
        // the coming video.
        Play(cmsUrl);
        OnVideoFinished(Ref(this), currentVideo);
        break;
    // The player repeats the video by itself, so nothing is stopped and OnVideoFinished isn't
    // raised. Only the repeats count as automatic.
    case VideoSelectionMode::FirstVideoLoop:
        playMode = PlayMode::Automatic;
        break;
    // Nothing follows by itself; the next call of Play goes on to the next video.
    case VideoSelectionMode::FirstVideo:
        moveToNextVideo = true;
        BaseVideoPlayer::Stop();
        OnVideoFinished(Ref(this), currentVideo);
        break;
    }
}

void VideoBehaviour::HandleVideoError() {
    moveToNextVideo = true;
    playMode = PlayMode::Automatic;
    // The position belongs to the failed video; the next one would otherwise start there.
    ClearLastVideoPlayTime();
    App().CoroutineManager()->Play(RoutineGroup(retryRoutines), PlayLater());
}

void VideoBehaviour::OnTitleClicked(Ref<VideoTitleController> row) {
    const StoryMedia& clicked = row->StoryMedia();
    L::Group(behaviourLog, "On Title Clicked " + clicked.title);
    playMode = PlayMode::Manual;
    const auto video = std::ranges::find(videoList, clicked.id, &StoryMedia::id);
    if (video == videoList.end())
        return;
    // PlayNextVideo plays the video at videoIndex and then raises it: a click on the third title
    // sets 2, plays that video and leaves 3 for the one after it.
    videoIndex = std::int32_t(video - videoList.begin());
    ClearLastVideoPlayTime(); // that of another video, if this one was chosen before that was prepared
    PlayNextVideo();
}

} // namespace Quarrow::Vexa
