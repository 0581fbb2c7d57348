#include "runtime/video/VideoPlayer.h"

#include "runtime/core/Screen.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/scene/FieldList.h"
#include "runtime/video/VideoDisplay.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

constexpr const char* url = "https://vexa.example/videos/spin.mp4";

struct VideoPlayerTest : Testing::StageTest {
    const Ref<VideoPlayer> player = SceneObject::Create("Player")->AddComponent<VideoPlayer>();
    std::string events;

    VideoPlayerTest() {
        player->OnEvent.Add([this](VideoEvent event, VideoError error) {
            events += std::string(Split("ready finished error sought")[std::size_t(event)])
                      + (error == VideoError::None ? "" : std::to_string(int(error))) + "! ";
        });
    }

    /// The events since the last call, the states, and the position in tenths of a second.
    std::string Story() {
        return std::exchange(events, {}) + (player->IsPrepared() ? "prepared " : "")
               + (player->IsPlaying() ? "playing " : "") + (player->IsPaused() ? "paused " : "")
               + (player->IsFinished() ? "finished " : "") + std::to_string(std::lround(player->PositionMs() / 100));
    }
};

TEST_F(VideoPlayerTest, FromOpeningToClosing) {
    VideoPlayer& video = *player;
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
        if (event == VideoEvent::Finished)
            player->Open(url, true);
    });
    player->Open(url, true);
    for (int second = 0; second < 34; ++second)
        Frame(1);
    EXPECT_EQ(Story(), "ready! finished! ready! prepared playing 20");
}

TEST_F(VideoPlayerTest, ADisplayShowsTheMiddleOfAPreparedPictureUpright) {
    resources.Write("sprites/scenery/video.svg", R"(<svg width="160" height="40">
        <rect width="160" height="40" fill="#00F"/>
        <rect x="58" width="44" height="20" fill="#F00"/> <rect x="58" y="20" width="44" height="20" fill="#0F0"/></svg>)");
    const auto canvas = Make(R"(<Object><Canvas mode="overlay"/><Object size="100"><VideoDisplay/></Object></Object>)");
    canvas->GetComponentInChildren<VideoDisplay>()->player = player;
    const Vector2 middle = Screen::Size() / 2.0f, corner(70, 70);
    Frame();
    const Color ground = Screenshot().At(Vector2(1));
    player->Open(url, false);
    EXPECT_EQ(Screenshot().At(middle + corner), ground);
    Frame();
    const Bitmap picture = Screenshot();
    EXPECT_EQ(picture.At(middle + corner), Color::FromHex(0xFF0000));
    EXPECT_EQ(picture.At(middle - corner), Color::FromHex(0x00FF00));
}

struct SlowStream : VideoStream {
    explicit SlowStream(const Status& status) : status(status) {}
    Status Follow(double, bool, bool) override { return status; }
    Vector2 PictureSize() const override { return {16, 9}; }
    TextureRegion Picture(float) const override { return {}; }
    const Status& status;
};

TEST_F(VideoPlayerTest, ItWaitsForItsDecoderAndPassesOnItsErrors) {
    VideoStream::Status status{.lengthMs = 9000};
    VideoDecoder::Current().open = [&](const std::string&) { return std::make_unique<SlowStream>(status); };
    player->Open(url, true);
    Play(1);
    EXPECT_EQ(Story(), "0");
    status.ready = true;
    Play(1);
    status.ready = false;
    Play(1);
    EXPECT_EQ(Story(), "ready! prepared playing 10");
    status.error = VideoError::DecodeFailed;
    Play(1);
    EXPECT_EQ(Story(), "error2! 0");
}

} // namespace
} // namespace Quarrow::Runtime
