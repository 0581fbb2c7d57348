/*
 * Tests a video card against a feed that the local server answers with lists, errors or broken
 * data. ShowCard builds the card and writes starts and ends of videos into a story; the tests then
 * serve a feed, play it, and move on by seeking or by letting frames pass. As the card asks for
 * its feed again when a video ends, a newly served feed takes effect with the next SkipToEnd.
 * TakeStory and TakeFetches empty what they return, so each check covers the time since the one
 * before. Web videos open as stills except in the tests that put the real opener back.
 */
#include "ui/video/VideoBehaviour.h"

#include "backend/video/VideoManager.h"
#include "ui/video/GridVideoTitleItem.h"
#include "ui/video/VideoListController.h"
#include "ui/video/VideoTitleController.h"

#include "protocol/profile.h"
#include "tests/support/Videos.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LoadConfig.h"
#include "tests/support/game/RecordingModule.h"
#include "ui/screens/Navigation.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Vexa {
namespace {

using Json = nlohmann::json;
using Local::Fault;
using Titles = std::vector<std::string>;

/// It opens as a still one of 30 seconds.
Json Video(const std::string& id, const Json& changes = Json::object()) {
    Json video = Json::parse(R"({"type": 2, "baseUrl": "http://127.0.0.1/", "assets": [{"url": "a.mp4"}], "new": {}})");
    // The changes are merged after the defaults and therefore win. They replace whole values, so a
    // test that gives "assets" gives the complete list.
    video.update({{"id", id}, {"title", id}, {"originalName", "uploads/" + id + ".mp4"}});
    video.update(changes);
    return video;
}

std::string FeedOf(const std::vector<Json>& items) {
    return Json{{"storyMedias", items}}.dump();
}

/// A card of its own in front of the onboarding screen.
class VideoTest : public Testing::GameTest {
protected:
    static constexpr const char* feedPath = "/videos/test.json";

    VideoTest() {
        // Has to be kept before the next line puts the stills in its place, or the tests that need
        // real decoding would have nothing to go back to.
        openReally = VideoDecoder::Current().open;
        Testing::OpenWebVideosAsStills();
        server.EditNewPlayers(
            [](Profile::Player& newcomer) { newcomer.playerPreferences->enabledZTNotifications = false; });
    }

    void ShowCard(VideoSelectionMode mode = VideoSelectionMode::AllVideoList) {
        Start();
        card = Make(
            R"(<Object> <Canvas mode="overlay" sortingOrder="999"/> <Object template="widgets/VideoCard"/> </Object>)");
        video = card->GetComponentInChildren<VideoBehaviour>();
        player = App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::FtuePlayer);
        video->Init(player);
        video->SetCurrentVideoSelectionMode(mode);
        video->SetVideoListEnabled(mode == VideoSelectionMode::AllVideoList);
        video->OnVideoStarted.Add([this](auto, const StoryMedia& media) { story.push_back(media.title); });
        video->OnVideoFinished.Add([this](auto, const StoryMedia& media) { story.push_back(media.title + " ends"); });
        url = server.Origin() + feedPath;
        // Recording begins after the start of the app, so its own requests aren't counted.
        server.RecordRequests();
    }
    // Removes earlier faults for all paths, not just for the feed. A test that also injects faults
    // for video files must do so after this.
    void Serve(Fault fault) {
        server.ClearFaults();
        server.Inject(std::move(fault), {feedPath});
    }
    void ServeVideos(const std::vector<Json>& items) { Serve(Fault::Body(FeedOf(items))); }
    // The six frames leave time for the answer to arrive and the first video to open.
    void PlayFeed() {
        video->Play(url);
        Frames(6);
    }
    // The eight frames cover the end of the video, the new request for the feed and the start of
    // the next video.
    void SkipToEnd() {
        player->Seek(player->LengthMs());
        Frames(8);
    }
    // Goes in steps of a tenth of a second, so timers run out in order as they would in the app,
    // and not all within one long frame.
    void Wait(int seconds) {
        for (int i = 0; i < seconds * 10; ++i)
            Frame(0.1);
    }

    Titles TakeStory() { return std::exchange(story, {}); }
    // Starts the record afresh after counting, so two calls never count the same request.
    std::size_t TakeFetches() {
        const std::size_t count = server.Requests(feedPath).size();
        server.RecordRequests();
        return count;
    }
    std::vector<Ref<VideoTitleController>> Rows() const {
        return card->GetComponentsInChildren<VideoTitleController>();
    }
    // The ids in the order of the rows, such as "ad". The videos of these tests mostly have ids of
    // one letter, which keeps this readable.
    std::string Listed() const {
        std::string ids;
        for (const auto& row : Rows())
            ids += row->StoryMedia().id;
        return ids;
    }
    bool IsLoading() const { return card->Find("Loading")->IsActive(); }

    Ref<SceneObject> card;
    Ref<VideoBehaviour> video;
    Ref<VideoPlayer> player;
    std::function<std::unique_ptr<VideoStream>(const std::string&)> openReally;
    std::string url;
    Titles story;
};

TEST_F(VideoTest, TheBestRenditionWithinTheLimitPlays) {
    StoryMedia media;
    media.baseUrl = "base/";
    // Two pairs share a bitrate, a with d and b with e, to show that the first of equals is taken.
    // The slash of "/a" shows that base and path are joined as they are.
    for (const auto& [path, bitrate] : {std::pair{"/a", 800}, {"b", 400}, {"c", 900}, {"d", 800}, {"e", 400}}) {
        media.assets.emplace_back().url = path;
        media.assets.back().videoBps = bitrate;
    }
    // The limit is inclusive: 400 allows b, and 850 allows a with 800 but not c with 900. If
    // nothing fits, as with 300, the lowest bitrate is taken and not none at all.
    for (const auto& row : {std::pair{850, "base//a"}, {300, "base/b"}, {400, "base/b"}, {900, "base/c"}}) {
        server.ChangeConfig([&](Config::Data& data) { data.settings->maxVideoBitrate = row.first; });
        LoadConfig(*this);
        EXPECT_EQ(media.GetUrlForAsset(), row.second) << row.first;
    }
    EXPECT_EQ(media.GetLowQualityUrlForAsset(), "base/b");
}

TEST_F(VideoTest, AListPlaysRoundAndFollowsItsFeedAndTheFinger) {
    ShowCard();
    auto& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    ServeVideos({Video("a"), Video("b"), Video("c")});
    PlayFeed();
    for (int i = 0; i < 3; ++i)
        SkipToEnd();
    EXPECT_EQ(TakeStory(), (Titles{"a", "a ends", "b", "b ends", "c", "c ends", "a"}));
    // One request when the feed was first played and one at the end of each of the three videos.
    EXPECT_EQ(TakeFetches(), 4u);
    EXPECT_FALSE(IsLoading());

    // Drops the events so far, so that the check below sees just the tap on c and what follows it.
    analytics.Take();
    finger.Tap(Rows().at(2));
    Play(0.5);
    EXPECT_EQ(card->Find("Highlight")->Position(), Rows().at(2)->Object().Position());
    EXPECT_EQ(card->Find("Caption")->GetComponent<Text>()->Content(), "c");
    SkipToEnd();
    // The tap counts as Manual. When c ends, the list wraps round to a, and that start counts as
    // Automatic.
    EXPECT_EQ(analytics.Take(), (Titles{"ContentView|HomeVideo|c|Manual|-", "ContentView|HomeVideo|a|Automatic|-"}));

    // Selects the row without a tap. The highlight must be at the row after the card comes back,
    // although its move was cut off.
    card->GetComponentInChildren<VideoListController>()->OnSelectTitle(Rows().at(1));
    card->SetActive(false); // before the highlight moves
    card->SetActive(true);
    Play(0.5);
    EXPECT_EQ(card->Find("Highlight")->Position(), Rows().at(1)->Object().Position());
    finger.Tap(Rows().at(0));
    Play(0.5);

    TakeStory();
    // The feed fails just as a ends, and the list already known carries on with b.
    Serve(Fault::Status(500));
    SkipToEnd();
    // A feed with other videos starts the list from its beginning: after b comes a, not c.
    ServeVideos({Video("a"), Video("b"), Video("c"), Video("d")});
    SkipToEnd();
    EXPECT_EQ(TakeStory(), (Titles{"a ends", "b", "b ends", "a"}));

    // The first playable video decides by its first tag. With a tagged T, d is listed; b has no
    // tag and c has T only in second place. In the next feed a has no tag, so b is listed in spite
    // of its own. Videos of type 3, those without assets and null entries drop out, and a list
    // that is too long is cut at maxListLength.
    const Json t{{"tags", {"T"}}};
    const std::pair<std::vector<Json>, std::string> feeds[] = {
        {{Video("i", {{"type", 3}, {"tags", {"U"}}}), Video("a", t), Video("b"), Video("c", {{"tags", {"U", "T"}}}),
          Video("d", t)},
         "ad"},
        {{Video("a", {{"tags", nullptr}}), Video("b", t), Video("i", {{"type", 3}}), nullptr}, "ab"},
        {{Video("a", {{"assets", Json::array()}}), Video("b")}, "b"},
        {std::vector(1000, Video("x")), std::string(QuarrowAssets::maxListLength, 'x')},
    };
    for (const auto& [items, listed] : feeds) {
        ServeVideos(items);
        SkipToEnd();
        EXPECT_EQ(Listed(), listed);
    }
}

TEST_F(VideoTest, AVideoGoesOnWhereItWasLeft) {
    ShowCard(VideoSelectionMode::FirstVideo);
    ServeVideos({Video("a"), Video("b")});
    PlayFeed();
    // A position below one second isn't worth returning to, so 999 starts at 0, while 1000 is kept
    // exactly.
    for (const auto& [left, start] : {std::pair{999, 0}, {1000, 1000}, {20'000, 20'000}}) {
        player->Seek(left);
        video->Stop();
        video->Play(url);
        // Pauses while the video is still being prepared. This gives the preparation up, but the
        // position must survive it and apply to the next Play.
        PlayUntil([&] { return video->IsPreparing(); });
        video->PauseVideo();
        Frames(3);
        EXPECT_FALSE(player->IsPrepared());
        video->Play(url);
        PlayUntil([&] { return video->IsPlaying(); });
        EXPECT_EQ(video->GetVideoPlayerTime(), start);
    }

    TakeFetches();
    video->PauseVideo();
    Play(0.5);
    video->Play(url);
    // A paused video that is ready goes on at once, without waiting for a frame or a new feed.
    EXPECT_TRUE(video->IsPlaying());
    EXPECT_EQ(video->GetVideoPlayerTime(), 20'000);
    PlayFeed();
    // Neither going on from a pause nor calling Play on a running video asks for the feed again.
    EXPECT_EQ(TakeFetches(), 0u);

    TakeStory();
    SkipToEnd();
    // In the mode FirstVideo nothing is prepared after the end, so the next Play has to open a
    // video anew.
    EXPECT_FALSE(video->IsPrepared());
    // Muted while no video is prepared; the setting must reach the one that opens next.
    video->MuteOrUnmute(true);
    video->SetCurrentVideoSelectionMode(VideoSelectionMode::AllVideoList);
    video->SetVideoListEnabled(true);
    PlayFeed();
    EXPECT_EQ(Listed(), "ab") << "the list came while its titles were hidden";
    EXPECT_TRUE(player->muted);
    video->ResetPlayer();
    PlayFeed();
    // After a ended, the list mode went on with b. The reset forgets that place, so the feed
    // begins with a again.
    EXPECT_EQ(TakeStory(), (Titles{"a ends", "b", "a"}));
}

TEST_F(VideoTest, AChosenVideoStartsFromItsBeginningWhereverAnotherWasLeft) {
    ShowCard();
    ServeVideos({Video("a"), Video("b")});
    PlayFeed();
    player->Seek(20'000);
    video->Stop();
    video->Play(url);
    // The choice falls in the moment when a is being prepared for 20'000. That position must not
    // pass to b, and a must not start after all.
    PlayUntil([&] { return video->IsPreparing(); });
    card->GetComponentInChildren<VideoListController>()->OnSelectTitle(Rows().at(1));
    PlayUntil([&] { return video->IsPlaying(); });
    EXPECT_EQ(TakeStory(), (Titles{"a", "b"}));
    // Some frames may have passed since the start, so the time is near 0 but not exactly that.
    EXPECT_LT(video->GetVideoPlayerTime(), 1000);
}

TEST_F(VideoTest, AFeedOfNoUseIsAskedEveryTwoSecondsUntilTheScreenLetsGo) {
    ShowCard();
    // Answers that fail, break off, aren't JSON, nest very deeply, hold no playable video or are
    // too large. The type (1LL << 32) + 2 would become the valid 2 if it were cut to 32 bits, and
    // the last body is a good feed made too long by a mebibyte of blanks.
    const Fault faults[] = {
        Fault::Status(404),
        Fault::CutOff(),
        Fault::Body("{"),
        Fault::Body("null"),
        Fault::Body(std::string(100'000, '[') + std::string(100'000, ']')),
        Fault::Body(FeedOf({})),
        Fault::Body(FeedOf({Video("a", {{"type", 3}})})),
        Fault::Body(FeedOf({Video("a", {{"type", 1e300}})})),
        Fault::Body(FeedOf({Video("a", {{"type", (1LL << 32) + 2}})})),
        Fault::Body(FeedOf({Video(std::string(3000, 'a'))})),
        Fault::Body(FeedOf({Video("a")}) + std::string(1 << 20, ' ')),
    };
    for (int index = 0; const Fault& fault : faults) {
        Serve(fault);
        video->Play(url);
        Wait(3);
        // Within three seconds the feed is asked for at once and again after two.
        EXPECT_EQ(TakeFetches(), 2u) << index;
        EXPECT_TRUE(IsLoading()) << index;
        // Lets go by Stop and by PauseVideo in turn. Either must end the retries, or they would
        // add to the count of the next fault.
        ++index % 2 ? video->Stop() : video->PauseVideo();
    }
    video->Play(url);
    video->Play(url);
    Frames(3);
    video->PauseVideo();
    Wait(5);
    // Each of the two calls to Play asked once; the pause then kept both from asking again over
    // five seconds.
    EXPECT_EQ(TakeFetches(), 2u);
    EXPECT_EQ(TakeStory(), Titles{});

    video->Play(url);
    Wait(1);
    // The feed gets well between two tries, so the one after two seconds finds it and a starts
    // with no further call.
    ServeVideos({Video("a")});
    Wait(2);
    EXPECT_EQ(TakeStory(), Titles{"a"});
}

TEST_F(VideoTest, AVideoThatCantBePlayedDoesntStopItsFeed) {
    VideoDecoder::Current().open = openReally;
    ShowCard();
    const auto at = [&](const char* file) {
        // Keeps the address of the feed up to its last slash, so the files are asked from the same
        // folder.
        const std::string folder = url.substr(0, url.rfind('/') + 1);
        return Json{{"baseUrl", folder}, {"assets", {{{"url", file}}}}};
    };
    ServeVideos({Video("a", at("film.mp4")), Video("b", at("gone.mp4")), Video("c", at("broken.mp4"))});
    // Stands after ServeVideos, which would have cleared these faults. Nothing is injected for
    // gone.mp4.
    server.Inject(Fault::Status(200, Testing::NumbersVideo("mp4")), {"/videos/film.mp4"});
    server.Inject(Fault::Status(200, "This is no video."), {"/videos/broken.mp4"});

    video->Play(url);
    Wait(3);
    EXPECT_EQ(TakeStory(), (Titles{"a", "a ends"}));
    EXPECT_TRUE(IsLoading());
    Wait(5);
    // The two videos that can't be played are passed over, and the list comes round to a once
    // more.
    EXPECT_EQ(TakeStory(), Titles{"a"});

    Wait(2);
    // Pauses while the list is trying videos that fail. From then on neither the feed nor a file
    // may be asked for.
    video->PauseVideo();
    server.RecordRequests();
    Wait(5);
    EXPECT_TRUE(server.Requests().empty()) << "the screen has let go";
    video->Play(url);
    Wait(3);
    EXPECT_EQ(server.Requests("/videos/broken.mp4").size(), 1u) << "it has gone on to the next";
}

TEST_F(VideoTest, EveryVideoOfTheLocalServerPlaysAndOnboardingLoopsItsOwn) {
    VideoDecoder::Current().open = openReally;
    ShowCard();
    const auto onboarding = App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::OnboardingPlayer);
    EXPECT_EQ(onboarding->Object().Name(), "OnboardingPlayer");
    Wait(10);
    // Ten seconds pass first, to show that the onboarding video begins again after its end.
    EXPECT_TRUE(onboarding->IsPlaying());

    for (const auto& [feed, least] : {std::pair{"first-game", 1}, {"home", 4}}) {
        video->ResetPlayer();
        video->Play(url.substr(0, url.rfind('/') + 1) + feed + ".json");
        Frames(6);
        EXPECT_GE(std::ssize(Rows()), least);
        // Counts as many turns as there are rows. Each turn needs a video that really plays before
        // it is skipped, so one that can't be decoded fails here.
        for (std::size_t i = Rows().size(); i > 0; --i) {
            PlayUntil([&] { return video->IsPlaying(); }, 1);
            SkipToEnd();
        }
    }
}

TEST_F(VideoTest, OnboardingLeavesNeitherItsPlayerNorItsRetriesBehind) {
    constexpr const char* welcomePath = "/videos/welcome.json";
    // Must come before Start, as the onboarding asks for its feed while the app starts.
    server.Inject(Fault::Status(404), {welcomePath});
    Start();
    const auto onboarding = App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::OnboardingPlayer);
    ShowNameOrHomeScreen();
    PlayUntilShown("UIAskForNameScreenView");
    server.RecordRequests();
    Wait(5);
    // The reference held here doesn't keep the player alive; it turns false once the object is
    // destroyed.
    EXPECT_FALSE(onboarding);
    EXPECT_TRUE(server.Requests(welcomePath).empty());
    // Destroying a player that is already gone must pass without an error.
    App().VideoManager()->DestroyVideoPlayer(VideoPlayerId::OnboardingPlayer);
}

TEST_F(VideoTest, AGridTitleIsInCapitalsAndShowsWhetherItPlays) {
    const auto tile = Make(R"(<Object> <Image/>
        <GridVideoTitleItem background="#" titleText="#Title" activeContainer="#Mark" activeBackgroundColor="#FF0000"/>
        <Object name="Title"> <Text/> </Object> <Object name="Mark"/> </Object>)");
    const auto item = tile->GetComponent<GridVideoTitleItem>();
    item->SetTitle("café");
    // The accented letter has to be raised too, which a conversion of ASCII letters alone would
    // miss.
    EXPECT_EQ(tile->Find("Title")->GetComponent<Text>()->Content(), "CAFÉ");
    // Ends with the active state, so the mark and the colour have to change from what the first
    // round set.
    for (const bool active : {false, true}) {
        item->SetTitleActive(active);
        EXPECT_EQ(tile->Find("Mark")->ActiveSelf(), active);
        EXPECT_EQ(tile->GetComponent<Image>()->color, active ? Color::FromHex(0xFF0000) : Color::White());
    }
}

} // namespace
} // namespace Quarrow::Vexa
