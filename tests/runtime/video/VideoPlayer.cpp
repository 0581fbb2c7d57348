/*
 * Checks the player's states, events and clock without decoding a real file. Web videos open as
 * stills of 30 seconds, cartoons come from written resources, and one test sets a stream's status
 * by hand. Each step acts on the player, runs frames and compares a short text made of the events,
 * states and position. Reading that text empties the events, so each comparison covers what
 * happened since the one before.
 */
#include "runtime/video/VideoPlayer.h"

#include "runtime/core/Screen.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/scene/FieldList.h"
#include "runtime/video/VideoDisplay.h"
#include "tests/support/StageTest.h"
#include "tests/support/Videos.h"

namespace Quarrow::Runtime {
namespace {

constexpr const char* url = "https://vexa.example/videos/spin.mp4";

struct VideoPlayerTest : Testing::StageTest {
    const Ref<VideoPlayer> player = SceneObject::Create("Player")->AddComponent<VideoPlayer>();
    std::string events;

    // The stills have to be in place before the first Open(), which would otherwise turn to the
    // web.
    VideoPlayerTest() {
        Testing::OpenWebVideosAsStills();
        player->OnEvent.Add([this](VideoEvent event, VideoError error) {
            events += std::string(Split("ready finished error sought")[std::size_t(event)])
                      + (error == VideoError::None ? "" : std::to_string(int(error))) + "! ";
        });
    }

    /// The events since the last call, the states, and the position in tenths of a second.
    std::string Story() {
        // A position of 5000 ms becomes "50". A player that is closed, or not yet prepared after
        // opening, leaves just the number.
        return std::exchange(events, {}) + (player->IsPrepared() ? "prepared " : "")
               + (player->IsPlaying() ? "playing " : "") + (player->IsPaused() ? "paused " : "")
               + (player->IsFinished() ? "finished " : "") + std::to_string(std::lround(player->PositionMs() / 100));
    }
};

TEST_F(VideoPlayerTest, FromOpeningToClosing) {
    VideoPlayer& video = *player;
    // The steps build on one another, so their order matters. Of two seeks before a frame the last
    // one counts and a single event comes. A paused program stops the clock though the player
    // still counts as playing. Once finished, Play() begins at zero. With looping, 60 seconds are
    // two whole rounds, so 10 stays 10. A seek far past the end stops at 300.
    const std::pair<std::function<void()>, const char*> steps[] = {
        {[&] { video.Play(), video.Seek(500), Frame(); }, "0"},
        {[&] { video.Open(url, false); }, "0"},
        {[&] { Play(1); }, "ready! prepared 0"},
        {[&] { video.Seek(5000), video.Seek(2000), Play(1); }, "sought! prepared 20"},
        {[&] { video.Play(), Play(1); }, "prepared playing 30"},
        {[&] { video.Pause(), Play(1); }, "prepared paused 30"},
        {[&] { video.Play(), Lifecycle::Report(Lifecycle::Change::Pause), Play(1); }, "prepared playing 30"},
        {[&] { Lifecycle::Report(Lifecycle::Change::Resume), Frame(40), Frame(); }, "finished! prepared finished 300"},
        {[&] { video.Play(), Play(1); }, "prepared playing 10"},
        {[&] { video.loop = true, Frame(60); }, "prepared playing 10"},
        {[&] { video.Stop(), Play(1); }, "prepared 0"},
        {[&] { video.Seek(1e9), video.Close(), Frame(); }, "0"},
        {[&] { video.Open(url, true), video.Seek(1e9), Frames(2); }, "ready! sought! prepared playing 300"},
        {[&] { video.Open("", true), Frames(2); }, "error1! 0"},
    };
    for (int index = 0; const auto& [step, story] : steps) {
        step();
        EXPECT_EQ(Story(), story) << "step " << index++;
    }
}

TEST_F(VideoPlayerTest, AHandlerMayOpenTheNextVideo) {
    player->OnEvent.Add([this](VideoEvent event, VideoError) {
        // Opens from inside the player's own event, so the player has to bear being opened anew
        // while it still reports the end.
        if (event == VideoEvent::Finished)
            player->Open(url, true);
    });
    player->Open(url, true);
    // Of the 34 seconds, 30 belong to the first video and 2 to the second, which leaves one frame
    // for the opening of each.
    for (int second = 0; second < 34; ++second)
        Frame(1);
    EXPECT_EQ(Story(), "ready! finished! ready! prepared playing 20");
}

TEST_F(VideoPlayerTest, ACartoonIsDrawnAsItIsAtThePlayersPositionAndNoAddressLeadsOutOfItsFolder) {
    resources.Write("sprites/test/r.svg",
                    R"(<svg width="24" height="24"><rect width="24" height="24" fill="#F00"/></svg>)");
    // The figure is two tiles wide and two high with the lower left one missing. It stands at -1
    // after one second and fills the view; after two it stands at 0, so its left column is in the
    // right half and the rest lies outside. It is gone from the third second on.
    const std::string cartoon = R"(<Cartoon view="-1 -1 2 2" length="4">
        <figure x="1 -1, 2 0" y="-1" until="3"> <figure sprite="test/*" tiles="rr/.r"/> </figure> </Cartoon>)";
    resources.Write("videos/slide.xml", cartoon);
    // A good cartoon outside the folder, so that the refusal below is due to the address and not
    // to a missing file.
    resources.Write("other.xml", cartoon);
    const auto canvas = Make(R"(<Object><Canvas mode="overlay"/><Object size="100"><VideoDisplay/></Object></Object>)");
    canvas->GetComponentInChildren<VideoDisplay>()->player = player;
    player->Open("cartoon:slide", false);

    // The four quarters as one reads them, and a spot to the right of the display.
    const Vector2 spots[] = {{-35, 35}, {35, 35}, {-35, -35}, {35, -35}, {110, 35}};
    for (const auto& [ms, expected] : {std::pair{0, "....."}, {1000, "rr.r."}, {2000, ".r..."}, {3000, "....."}}) {
        player->Seek(ms);
        Frames(2);
        const Bitmap picture = Screenshot();
        std::string seen;
        for (const Vector2& spot : spots)
            seen += picture.At(Screen::Size() / 2.0f + spot) == Color::FromHex(0xFF0000) ? 'r' : '.';
        EXPECT_EQ(seen, expected) << ms;
    }
    EXPECT_EQ(player->LengthMs(), 4000);

    // An address that leaves the folder and comes back to a real cartoon is refused as well.
    for (const char* address : {"cartoon:../other", "cartoon:../videos/slide", "cartoon:none", "cartoon:", "slide",
                                "/etc/passwd", "file:///etc/passwd"})
        EXPECT_FALSE(VideoDecoder::Current().open(address)) << address;
}

// Reports the status that the test holds. It is kept by reference, so a change shows at the next
// Follow(), and the test's variable has to outlive its use.
struct SlowVideo : Testing::StillVideo {
    explicit SlowVideo(const Status& status) : status(status) {}
    Status Follow(const Cue&) override { return status; }
    const Status& status;
};

TEST_F(VideoPlayerTest, ItWaitsForThePictureOfAStartOrSeekAndPassesOnErrors) {
    VideoStream::Status status{.lengthMs = 9000};
    VideoDecoder::Current().open = [&](const std::string&) { return std::make_unique<SlowVideo>(status); };
    player->Open(url, true);
    Play(1);
    EXPECT_EQ(Story(), "0");
    status.ready = true;
    Play(1);
    // During play a late picture doesn't stop the clock, so the position goes on from 10 to 20.
    status.ready = false;
    Play(1);
    EXPECT_EQ(Story(), "ready! prepared playing 20") << "the time doesn't wait";
    // After a seek the position jumps to 50 and stays there until the picture is ready. Then
    // "sought" comes and the time runs on to 60.
    player->Seek(5000);
    Play(1);
    EXPECT_EQ(Story(), "prepared playing 50");
    status.ready = true;
    Play(1);
    EXPECT_EQ(Story(), "sought! prepared playing 60");
    // An error closes the video: it is no longer prepared or playing, and the position falls back
    // to 0.
    status.error = VideoError::DecodeFailed;
    Play(1);
    EXPECT_EQ(Story(), "error2! 0");
}

} // namespace
} // namespace Quarrow::Runtime
