/*
 * Plays real MP4 and WebM files from a web server inside the test process, and checks what reaches
 * the screen, the speaker and the folder of kept files. A test gives the server its bytes, opens
 * an address and runs frames until the player reports an event. The events pile up in a string
 * that has to be emptied before the next wait, because a wait ends at once while the string holds
 * something. The pictures carry their own number, so a screenshot tells which one is showing. The
 * sound tests tell one moment from another by how often the samples change sign.
 */
#include "runtime/video/FileVideo.h"

#include "runtime/audio/AudioMixer.h"
#include "runtime/core/Random.h"
#include "runtime/core/Screen.h"
#include "runtime/device/Files.h"
#include "runtime/scene/FieldList.h"
#include "runtime/video/VideoDisplay.h"
#include "runtime/video/VideoPlayer.h"
#include "tests/runtime/audio/SpeakerTest.h"
#include "tests/support/StageTest.h"
#include "tests/support/Videos.h"

#include <httplib.h>
#include <sys/resource.h>

namespace Quarrow::Runtime {
namespace {

using Testing::NumbersVideo;

constexpr int picturesPerSecond = 15, pictureCount = 30;

/// An MP4 file that can be opened, though none of its pictures can be decoded.
std::string WithoutPictures() {
    std::string video = NumbersVideo("mp4");
    // The box's four letters stay and everything after them becomes zero. The file still opens
    // because its tables stand before this box; tables behind it would be wiped too.
    std::fill(video.begin() + std::ptrdiff_t(video.find("mdat")) + 4, video.end(), '\0');
    return video;
}

/// A server on this machine that has one file.
class FileSite {
public:
    FileSite() : port(server.bind_to_any_port("127.0.0.1")) {
        server.Get("/file", [this](const httplib::Request& request, httplib::Response& response) {
            const std::lock_guard lock(mutex);
            ranges.push_back(request.get_header_value("Range"));
            // The whole file is handed over even when a range was asked for, since httplib cuts
            // out the part itself.
            response.set_content(file, "video/mp4");
        });
        server.Get("/cut", [this](const httplib::Request&, httplib::Response& response) {
            // Promises one byte more than there is. Once the bytes are written the provider
            // returns false, which breaks the answer off, so the client sees a connection that
            // ended too early.
            response.set_content_provider(file.size() + 1, "video/mp4",
                                          [this](std::size_t, std::size_t, httplib::DataSink& sink) {
                                              return !sink.write(file.data(), file.size());
                                          });
        });
        server.set_keep_alive_max_count(1);
        thread = std::jthread([this] { server.listen_after_bind(); });
        // Stopping a server that doesn't listen yet would have no effect, and the thread would
        // then never end. So no site is handed out before its server runs.
        Testing::Eventually([this] { return server.is_running(); });
    }
    // Makes listen_after_bind() return, so that the thread can be joined when the members are
    // destroyed.
    ~FileSite() { server.stop(); }

    std::string Url(const char* path = "/file") const { return "http://127.0.0.1:" + std::to_string(port) + path; }

    /// Which parts of the file were asked for since the last call.
    std::vector<std::string> TakeRanges() {
        const std::lock_guard lock(mutex);
        return std::exchange(ranges, {});
    }

    std::string file = NumbersVideo("mp4");

private:
    // Guards the ranges, which the server's threads add to while the test's thread takes them
    // away.
    std::mutex mutex;
    std::vector<std::string> ranges;
    httplib::Server server;
    const int port;
    // Declared last and therefore joined first, while the server and the other members that the
    // handlers use still exist.
    std::jthread thread;
};

struct FileVideoTest : Testing::StageTest {
    const Ref<VideoPlayer> player = SceneObject::Create("Player")->AddComponent<VideoPlayer>();
    Ref<VideoDisplay> display;
    FileSite site;
    std::string events;

    FileVideoTest() : StageTest({160, 120}) {
        // The event's number picks the word, so the words have to stand in the order of
        // VideoEvent. An error adds its own number: a file that can't be decoded gives "error2! ".
        player->OnEvent.Add([this](VideoEvent event, VideoError error) {
            events += std::string(Split("ready finished error sought")[std::size_t(event)])
                      + (error == VideoError::None ? "" : std::to_string(int(error))) + "! ";
        });
        const auto canvas =
            Make(R"(<Object><Canvas mode="overlay"/><Object size="160 96"><VideoDisplay/></Object></Object>)");
        display = canvas->GetComponentInChildren<VideoDisplay>();
        display->player = player;
    }

    void Open(std::string file, bool playAtOnce = false) {
        site.file = std::move(file);
        player->Open(site.Url(), playAtOnce);
        PlayUntilEvent();
    }
    // Gives up after 600 frames without failing, so it is the check of the events afterwards that
    // notices when nothing came.
    void PlayUntilEvent() {
        for (int frame = 0; frame < 600 && events.empty(); ++frame)
            Frame();
    }
    // Needs an empty event string: with an old event in it the wait would end before the seek is
    // done.
    void SeekTo(double ms) {
        player->Seek(ms);
        PlayUntilEvent();
        EXPECT_EQ(TakeEvents(), "sought! ");
    }
    std::string TakeEvents() { return std::exchange(events, {}); }

    /// Where on the whole display's place, from its lower left corner.
    Color SeenAt(Vector2 share, Vector2 place = {160, 96}) {
        // A share of (0.5, 0.5) is the middle. Sizes are in units of which 320 make the screen's
        // width, so on a screen 160 pixels wide the place of 160 x 96 covers 80 x 48 pixels.
        return Screenshot().At(Screen::Size() / 2.0f + (share - 0.5f) * place * (float(Screen::Width()) / 320));
    }
    /// The number of the picture that can be seen.
    int Number() {
        const Bitmap picture = Screenshot();
        const Vector2 size = display->Object().Size() * (float(Screen::Width()) / 320);
        int number = 0;
        for (int bit = 0; bit < 5; ++bit) {
            const Vector2 place((float(bit) + 0.5f) / 5 - 0.5f, -0.25f);
            number += (picture.At(Screen::Size() / 2.0f + place * size).g > 0.5f) << bit;
        }
        return number;
    }
    // Rounds down, as a picture stays until the next one is due: 1240 ms x 15 / 1000 is 18.6,
    // which is picture 18.
    int NumberAtPosition() const { return int(player->PositionMs() * picturesPerSecond / 1000); }
};

TEST_F(FileVideoTest, EverySeekShowsThePictureOfThatMomentInItsColours) {
    for (const char* format : {"mp4", "webm"}) {
        SCOPED_TRACE(format);
        Open(NumbersVideo(format));
        EXPECT_EQ(TakeEvents(), "ready! ");
        EXPECT_NEAR(player->LengthMs(), 2000, 20);
        EXPECT_EQ(Number(), 0);
        for (int step = 1; step <= pictureCount; ++step) {
            // 7 and 30 have no common divisor, so the thirty steps reach each picture once while
            // jumping both ways: 7, 14, 21, 28, 5 and so on, with 0 last.
            const int number = step * 7 % pictureCount;
            // Aims at the middle of the picture's time, away from its borders: picture 7 lasts
            // from 467 to 533 ms and is sought at 500.
            SeekTo((number + 0.5) * 1000 / picturesPerSecond);
            EXPECT_EQ(Number(), number);
        }
        const Color red = SeenAt({0.5f, 0.9f});
        EXPECT_TRUE(red.r > 0.9f && red.g < 0.1f && red.b < 0.1f) << red.r << " " << red.g << " " << red.b;
    }
}

TEST_F(FileVideoTest, ADisplayShowsTheMiddleOfAPreparedPictureUpright) {
    // A square of 96 in the place of 160 x 96 covers the shares from 0.2 to 0.8 of the width. That
    // is why 0.22 below still shows the picture's red and 0.18 the ground.
    display->Object().SetSizeDelta(Vector2(96));
    Frame();
    const Color ground = SeenAt({0.5f, 0.5f});
    player->Open(site.Url(), false);
    EXPECT_EQ(SeenAt({0.5f, 0.5f}), ground);
    PlayUntilEvent();
    TakeEvents();
    // Picture 4 has just its third bit set, which puts the green field in the middle, below the
    // red. Upside down, the two checks of green would fail.
    SeekTo(4.5 * 1000 / picturesPerSecond);
    EXPECT_GT(SeenAt({0.5f, 0.25f}).g, 0.9f);
    EXPECT_LT(SeenAt({0.5f, 0.9f}).g, 0.1f);
    EXPECT_GT(SeenAt({0.22f, 0.9f}).r, 0.9f);
    EXPECT_EQ(SeenAt({0.18f, 0.9f}), ground);

    // Keeps the proportions of 160 x 96, so nothing is cut off and Number() can read all five
    // fields.
    display->Object().SetSizeDelta(Vector2(70, 42));
    SeekTo(9.5 * 1000 / picturesPerSecond);
    Screenshot();
    // 9 and 11 differ in the second field, so a picture left over from the seek before would be
    // noticed.
    SeekTo(11.5 * 1000 / picturesPerSecond);
    EXPECT_EQ(Number(), 11) << "a smaller picture is enough now";
}

TEST_F(FileVideoTest, ItPlaysInTimeToItsEndAndRoundWithoutAGap) {
    for (const bool loops : {false, true}) {
        player->loop = loops;
        Open(NumbersVideo("mp4"), true);
        Frame(1.0 / 120); // no frame falls on the change between two pictures
        for (int frame = 0; frame < 235; ++frame) {
            Frame();
            if (player->IsPlaying())
                ASSERT_EQ(Number(), NumberAtPosition()) << frame;
        }
        EXPECT_EQ(TakeEvents(), loops ? "ready! " : "ready! finished! ");
        // A video that has finished leaves its last picture standing, while one that loops reports
        // no end and is somewhere in a later round.
        EXPECT_EQ(Number(), loops ? NumberAtPosition() : pictureCount - 1);
    }
    player->loop = false;
    // With looping switched off the running round becomes the last one. Play() on the finished
    // video then begins again at picture 0.
    PlayUntilEvent();
    player->Play();
    Frames(3);
    EXPECT_EQ(Number(), 0);
}

TEST_F(FileVideoTest, PicturesThatCameTooLateAreLeftOut) {
    Open(NumbersVideo("mp4"), true);
    // One long frame skips some eighteen pictures. The picture shown next has to be that of 1.24
    // s, not the next in the queue.
    Frame(1.23);
    Frame(0.01);
    EXPECT_EQ(Number(), 18);
    EXPECT_NEAR(player->PositionMs(), 1240, 1);
}

TEST_F(FileVideoTest, WhatCantBePlayedIsAnError) {
    const std::string video = NumbersVideo("mp4"), webm = NumbersVideo("webm");
    // Overwrites bytes in a copy of the MP4, counted from the first letter of the box's name. The
    // length doesn't change, so the boxes around it keep their right sizes.
    const auto with = [&](std::string_view box, std::size_t offset, std::string_view bytes) {
        std::string changed = video;
        return changed.replace(changed.find(box) + offset, bytes.size(), bytes);
    };
    // The bytes that begin with zeros are given with their length, since a plain C string would
    // end at the first zero.
    const std::pair<const char*, std::string> files[] = {
        {"nothing", ""},
        {"a playlist", "#EXTM3U\n#EXTINF:1,\nfile:///etc/passwd\n"},
        {"a page", "<html>Not found</html>"},
        {"only the start of an MP4", video.substr(0, 600)},
        {"only the start of a WebM", webm.substr(0, 300)},
        {"no pictures", WithoutPictures()},
        {"a picture of 65535 x 48", with("stsd", 44, "\xFF\xFF")},
        {"four thousand million packets", with("stsz", 8, std::string_view("\0\0\0\1\xFF\xFF\xFF\xFF", 8))},
        {"another codec", with("stsd", 16, "mp4v")},
    };
    for (const auto& [what, file] : files) {
        Open(file);
        // These files arrive whole but are no use to the decoder, which is error 2. An address
        // without a file and an answer that breaks off give error 1 instead.
        EXPECT_EQ(TakeEvents(), "error2! ") << what;
    }
    for (const char* path : {"/none", "/cut"}) {
        player->Open(site.Url(path), true);
        PlayUntilEvent();
        EXPECT_EQ(TakeEvents(), "error1! ") << path;
    }
}

TEST_F(FileVideoTest, ACutFilePlaysAsFarAsItGoes) {
    const std::string video = NumbersVideo("mp4");
    Open(video.substr(0, video.size() * 2 / 3), true);
    EXPECT_EQ(TakeEvents(), "ready! ");
    // The length covers what is there, not the two seconds that the whole file would last, so the
    // cut ends in an ordinary finish.
    EXPECT_LT(player->LengthMs(), 1900);
    PlayUntilEvent();
    EXPECT_EQ(TakeEvents(), "finished! ");
    EXPECT_GT(Number(), 5);
}

TEST_F(FileVideoTest, AVersionOfAFileIsFetchedOnceHoweverOftenTheFetchIsBrokenOff) {
    // Returns the first ranges that the server was asked for after opening. The number after the
    // question mark is the file's version; the server answers any version with its present file.
    const auto openUntilItAsks = [&] {
        player->Open(site.Url("/file?1"), true);
        std::vector<std::string> ranges;
        while (ranges.empty()) {
            Frame();
            Settle();
            ranges = site.TakeRanges();
        }
        return ranges;
    };
    // The first four bytes are the box's size: 0x000A0000 is 655360, or 640 KB. With the small
    // video in front, the file ends within the third piece of 256 KB.
    const std::string unusedBox("\0\x0a\0\0free", 8); // of 640 KB
    site.file += unusedBox + std::string((640 << 10) - unusedBox.size(), '\0');

    using Ranges = std::vector<std::string>;
    EXPECT_EQ(openUntilItAsks(), Ranges{"bytes=0-262143"});
    Frame();
    Settle();
    EXPECT_EQ(site.TakeRanges(), Ranges{"bytes=262144-524287"});
    player->Close(); // before it has seen the second piece
    // The first piece was kept and isn't asked for again. The second had been asked for but not
    // taken over, so the fetch goes on from there.
    EXPECT_EQ(openUntilItAsks(), Ranges{"bytes=262144-524287"});
    PlayUntilEvent();
    EXPECT_EQ(TakeEvents(), "ready! ");
    EXPECT_EQ(site.TakeRanges(), Ranges{"bytes=524288-786431"});

    player->Open(site.Url("/file?1"), true);
    PlayUntilEvent();
    EXPECT_EQ(TakeEvents(), "ready! ");
    EXPECT_EQ(site.TakeRanges(), Ranges());

    // Both contents have the same address. The damaged one must not be kept, or the second opening
    // would find it instead of asking the server.
    for (const auto& [content, event] :
         {std::pair(std::string("damaged"), "error2! "), {NumbersVideo("mp4"), "ready! "}}) {
        site.file = content;
        player->Open(site.Url("/file?2"), true);
        PlayUntilEvent();
        EXPECT_EQ(TakeEvents(), event);
        EXPECT_EQ(site.TakeRanges().size(), 1u) << "another version, or one that wasn't worth keeping";
    }
}

TEST_F(FileVideoTest, WhatIsKeptMayBeDamagedOrRefused) {
    const std::filesystem::path folder = host.facts.cacheFolder / "videos";
    const auto play = [&] {
        player->Open(site.Url("/file?1"), true);
        PlayUntilEvent();
        return TakeEvents();
    };
    EXPECT_EQ(play(), "ready! ");
    // Takes the first entry it finds, which is the right one as a single video has been played so
    // far.
    const std::filesystem::path kept = std::filesystem::directory_iterator(folder)->path();
    for (const std::string& damaged : {std::string("damaged"), WithoutPictures()}) {
        // The player may still be reading the kept file, so it is closed and its work finished
        // before the file is replaced.
        player->Close();
        Settle();
        WriteFile(kept, damaged);
        // The failure also discards the kept file, so the next opening fetches a good one.
        EXPECT_EQ(play(), "error2! ");
        EXPECT_EQ(play(), "ready! ");
    }

    std::filesystem::remove(kept);
    // Longer than the served file, so a fetch that goes on from its end asks for bytes that don't
    // exist. That fails once, and the next opening starts afresh.
    WriteFile(kept.string() + ".part", site.file + "more than there is");
    EXPECT_EQ(play(), "error1! ");
    EXPECT_EQ(play(), "ready! ");

    player->Close();
    Settle();
    std::filesystem::remove_all(folder);
    // A plain file where the folder should be makes keeping impossible. Playing has to work all
    // the same, and also the second time, when no kept copy can help.
    WriteFile(folder, "no folder");
    for (int times = 0; times < 2; ++times)
        EXPECT_EQ(play(), "ready! ");
    std::filesystem::remove(folder);

    // With the folder gone nothing is kept, so two players fetch the same version at once, and
    // neither may spoil it for the other.
    const Ref<VideoPlayer> other = SceneObject::Create("Other")->AddComponent<VideoPlayer>();
    other->Open(site.Url("/file?1"), true);
    EXPECT_EQ(play(), "ready! ");
    EXPECT_TRUE(other->IsPlaying());
}

TEST_F(FileVideoTest, DamageNeverDoesHarm) {
    for (int round = 0; round < 150; ++round) {
        std::string file = NumbersVideo(round % 2 ? "mp4" : "webm");
        for (int changes = Random::Range(1, 20); changes > 0; --changes)
            file[std::size_t(Random::Range(0, int(file.size())))] = char(Random::Range(0, 256));
        // Four rounds in a row cover both formats, each with and without looping.
        player->loop = round % 4 > 1;
        Open(std::move(file), true);
        Frames(20);
        player->Seek(1500);
        Frames(5);
        player->Close();
        // No outcome is checked, since a damaged file may play or fail. The events are dropped so
        // that the next Open() waits for its own.
        TakeEvents();
    }
}

TEST_F(FileVideoTest, ASmallFileTakesLittleMemoryWhateverItsSoundClaims) {
    // On Linux ru_maxrss is the highest use so far in kilobytes and never falls, so the difference
    // shows how far a video went beyond the peak before it.
    const auto mostMegabytes = [] {
        rusage used{};
        getrusage(RUSAGE_SELF, &used);
        return used.ru_maxrss / 1024;
    };
    for (const std::uint32_t rate : {1u << 24, 4u}) {
        const long before = mostMegabytes();
        Open(Testing::VideoWithSoundRate(rate), true);
        EXPECT_EQ(TakeEvents(), "ready! ");
        PlayUntilEvent();
        EXPECT_EQ(TakeEvents(), "finished! ");
        EXPECT_LT(mostMegabytes(), before + 150) << rate;
    }
}

TEST_F(FileVideoTest, ItMayBeClosedAtAnyMoment) {
    for (const std::string& broken : {std::string("no video"), WithoutPictures()})
        for (int frames = 0; frames < 8; ++frames) {
            site.file = broken;
            player->Open(site.Url(), true);
            Frames(frames);
            // Lets the background work end while the player hasn't had a frame to notice, so
            // Close() also meets results that are still waiting.
            Settle();
            player->Close();
            Frame();
        }

    site.file = NumbersVideo("mp4");
    // From here on frames don't wait for background work. Together with pauses of 0, 1 or 2 ms,
    // closing falls on many different moments of fetching and decoding.
    settlesBeforeFrames = false;
    for (int frames = 0; frames < 40; ++frames) {
        player->Open(site.Url(), true);
        for (int frame = 0; frame < frames; ++frame) {
            Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(frames % 3));
        }
        player->Close();
        Frame();
    }
    Settle();
    Frame();
    // Nothing that was still under way may bring a stream back after the last Close().
    EXPECT_EQ(player->PreparedStream(), nullptr);
}

struct VideoSoundTest : SpeakerTest {
    // Set when the test is constructed, and so before Start() opens the audio device.
    const Testing::ScopedVariable pace{"SDL_DISKAUDIODELAY", "11"}; // as that of a device
    FileSite site;

    /// What the last tenth of a second sounded like, once it is the same for long enough.
    bool Becomes(std::string_view tone) {
        return Testing::Eventually([&] {
            loop->Frame(Loop::Picture::Skip);
            return Tone() == tone;
        });
    }
    std::string_view Tone() const {
        constexpr std::size_t count = AudioClip::rate * AudioClip::channels / 10;
        constexpr int quiet = 500;
        // Samples no louder than 500 are passed over, so faint noise around zero adds nothing. A
        // tone crosses zero twice in each period: 88 crossings in a tenth of a second make 440 Hz,
        // and 264 make 1320 Hz.
        int crossings = 0, side = 0;
        for (const int sample : Heard(count))
            if (std::abs(sample) > quiet && std::exchange(side, sample > 0 ? 1 : -1) != side)
                ++crossings;
        return crossings < 10 ? "silence" : crossings < 150 ? "low" : "high"; // 88 and 264
    }
};

TEST_F(VideoSoundTest, TheSoundKeepsToThePictureAndToTheSwitches) {
    for (const char* format : {"mp4", "webm"}) {
        SCOPED_TRACE(format);
        Start("disk");
        site.file = NumbersVideo(format);
        const auto player = SceneObject::Create("Player")->AddComponent<VideoPlayer>();
        player->Open(site.Url(), true);
        EXPECT_TRUE(Becomes("low"));
        // The video sounds low at its start and high later on, so the tone tells whether the sound
        // followed the picture's time.
        clock.Advance(1.5);
        EXPECT_TRUE(Becomes("high"));
        player->muted = true;
        EXPECT_TRUE(Becomes("silence"));
        player->muted = false;
        EXPECT_TRUE(Becomes("high"));
        AudioMixer::SetLevel("soundsVolume", AudioMixer::off);
        EXPECT_TRUE(Becomes("silence"));
        // Level 0 is the ordinary loudness, not silence, which has its own value.
        AudioMixer::SetLevel("soundsVolume", 0);
        EXPECT_TRUE(Becomes("high"));
        player->Seek(300);
        EXPECT_TRUE(Becomes("low"));
        player->Pause();
        EXPECT_TRUE(Becomes("silence"));
        player->Play();
        EXPECT_TRUE(Becomes("low"));
        player->loop = true;
        // From about 0.3 s, three seconds more make 3.3 s. In a loop of two seconds that is 1.3 s,
        // where the tone is high.
        clock.Advance(3);
        EXPECT_TRUE(Becomes("high"));
        player->Close();
        EXPECT_TRUE(Becomes("silence"));
        // Ends this run of the program, so that the next format starts with a new one.
        loop.reset();
    }
}

} // namespace
} // namespace Quarrow::Runtime
