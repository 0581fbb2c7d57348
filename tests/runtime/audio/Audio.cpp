/*
 * Checks sound from the clip on disk to the samples that reach the device. The first tests follow
 * sources, levels and clips on a stage, where starts are noted and time moves by hand. Others
 * decode the shipped music and sounds and check their loudness and seams. The tape is tested
 * alone, with a sine wave that shows any jump. The last group runs the real mixer on an SDL device
 * and waits for its output to settle at a level that can be worked out from the volumes.
 */
#include "runtime/audio/AudioMixer.h"

#include "runtime/core/Time.h"
#include "runtime/device/Files.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/scene/FieldList.h"
#include "tests/runtime/audio/SpeakerTest.h"
#include "tests/support/StageTest.h"

#include <SDL2/SDL_events.h>

namespace Quarrow::Runtime {
namespace {

using namespace Testing;
using Texts = std::vector<std::string>;

using AudioTest = StageTest;

// The second start comes at 0.5, and 0.75 later the source still plays, 1.25 after the first
// start. The clip is thus timed from the last one and is between 0.75 and 0.85 seconds long. The
// scale of 0 shows that a paused game doesn't hold sounds up.
TEST_F(AudioTest, ASourcePlaysForTheLengthOfItsClipFromItsLastStart) {
    const auto source = Make(R"(<Object><AudioSource clip="base/clear1"/></Object>)")->GetComponent<AudioSource>();
    EXPECT_FALSE(source->IsPlaying());
    Time::SetScale(0);
    source->Play();
    Play(0.5);
    source->Play();
    Play(0.75);
    EXPECT_TRUE(source->IsPlaying());
    Play(0.1);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(TakeSounds(), (Texts{"base/clear1", "base/clear1"}));
}

TEST_F(AudioTest, ALoopGoesOnUntilItIsStoppedOrHidden) {
    const auto object =
        Make(R"(<Object><AudioSource clip="tick" group="music" loop="true" playOnEnable="true"/></Object>)");
    const auto source = object->GetComponent<AudioSource>();
    Frame(3600);
    EXPECT_TRUE(source->IsPlaying());
    source->Stop();
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    object->SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    // The two sounds are the start on enabling and the one after Stop. Play on a hidden object
    // starts nothing.
    EXPECT_EQ(TakeSounds().size(), 2u);
}

TEST_F(AudioTest, LevelsHaveNamesAndLimits) {
    AudioMixer::SetLevel("musicVolume", -200);
    // A level below the lower limit is raised to off, and one that was not set is 0. An unknown
    // name throws.
    EXPECT_EQ(AudioMixer::Level("musicVolume"), AudioMixer::off);
    EXPECT_EQ(AudioMixer::Level("soundsVolume"), 0);
    EXPECT_THROW(AudioMixer::Level("voiceVolume"), Exception);
}

// A clip that doesn't exist is an ordinary answer, null, but a file that is there and can't be
// decoded is an error.
TEST_F(AudioTest, AMissingClipIsNoneAndABrokenOneThrows) {
    resources.Write("sounds/broken.wav", "RIFF");
    resources.Write("sounds/noise.ogg", "OggS");
    EXPECT_EQ(Resources::Load<AudioClip>("missing"), nullptr);
    EXPECT_THROW(Resources::Load<AudioClip>("broken"), Exception);
    EXPECT_THROW(Resources::Load<AudioClip>("noise"), Exception);
}

TEST_F(AudioTest, MusicIsDecodedInPiecesAndLoopsWithoutAGap) {
    const auto clip = Resources::Require<AudioClip>("sunrise");
    const std::vector<std::int16_t> all = clip->Samples();
    ASSERT_EQ(double(all.size()), clip->Length() * AudioClip::rate * AudioClip::channels);

    const AudioStream loop = clip->Open(true), once = clip->Open(false);
    // The pieces don't depend on the length of the clip, so the seam of the loop can fall anywhere
    // inside one. Two rounds through the clip make sure that it is crossed.
    std::vector<std::int16_t> piece(100000);
    for (std::size_t at = 0; at < 2 * all.size(); at += piece.size()) {
        ASSERT_TRUE(loop(piece));
        for (std::size_t i = 0; i < piece.size(); ++i)
            ASSERT_EQ(piece[i], all[(at + i) % all.size()]) << at + i;
        // A stream that plays once returns true as long as the whole piece lies within the clip,
        // and false from the piece in which it runs out.
        ASSERT_EQ(once(piece), at + piece.size() <= all.size());
    }
    EXPECT_EQ(std::ranges::count(piece, 0), std::ssize(piece)) << "after the end there is silence";
}

TEST_F(AudioTest, DamagedMusicEndsWhereItCantBeRead) {
    std::string music = *Resources::ReadFile("sounds/sunrise.ogg");
    // The first half stays readable, so the clip still loads and the damage is met while decoding.
    std::fill(music.begin() + std::ssize(music) / 2, music.end(), 'x');
    resources.Write("sounds/damaged.ogg", music);
    const auto clip = Resources::Require<AudioClip>("damaged");
    std::vector<std::int16_t> heard(AudioClip::rate * AudioClip::channels * 60);
    EXPECT_FALSE(clip->Open(false)(heard));
    // A loop must go on despite the damage, and the check below makes sure that what it gives is
    // not mere silence.
    EXPECT_TRUE(clip->Open(true)(heard));
    EXPECT_NE(std::ranges::count(heard, 0), std::ssize(heard));
}

TEST_F(AudioTest, EverySoundIsAudibleHasRoomAndEndsWhereItBegins) {
    const auto largestStep = [](std::span<const std::int16_t> samples) {
        int largest = 0;
        // The samples of the channels alternate, so a step is measured against the sample of the
        // same channel one frame earlier.
        for (std::size_t i = AudioClip::channels; i < samples.size(); ++i)
            largest = std::max(largest, std::abs(samples[i] - samples[i - AudioClip::channels]));
        return largest;
    };
    for (const char* ending : {".wav", ".ogg"}) {
        const Texts paths = Resources::List("sounds", ending);
        EXPECT_GE(paths.size(), 4u);
        for (const std::string& path : paths) {
            SCOPED_TRACE(path);
            const auto samples = Resources::Require<AudioClip>(path.substr(path.find('/') + 1))->Samples();
            int loudest = 0;
            for (const int sample : samples) // far quicker than an algorithm in a debug build
                loudest = std::max(loudest, std::abs(sample));
            // The peak must lie between -22 and -2 dB of full scale. A peak of 8192 is a quarter
            // of 32768, or about -12 dB. A silent clip gives minus infinity and fails.
            EXPECT_NEAR(20 * std::log10(loudest / 32768.0), -12, 10);
            EXPECT_LT(std::abs(samples.front()), 1000);
            const bool isMusic = ending == std::string(".ogg"); // in which anything may sound when it starts again
            // Played in a loop, the last frame is followed by the first. For music that jump may
            // be as large as the steps in its own opening; for other sounds it may be 100.
            const int most = isMusic ? largestStep(std::span(samples).first(AudioClip::rate)) : 100;
            const std::span lastFrame = std::span(samples).last(AudioClip::channels);
            for (int channel = 0; channel < AudioClip::channels; ++channel)
                EXPECT_NEAR(lastFrame[std::size_t(channel)], samples[std::size_t(channel)], most);
        }
    }
}

TEST(AudioTapeTest, ItKeepsItsOwnPaceAndLeapsWithoutAClick) {
    constexpr int frames = 441; // 10 ms
    AudioTape tape;
    std::vector<std::int16_t> wave;
    // Neighbouring frames of this wave differ by at most 8000 * 0.02 = 160, so the limit of 400 at
    // the end leaves room for a fade but not for a hard cut.
    for (int i = 0; i < 100 * frames; ++i)
        wave.insert(wave.end(), 2, std::int16_t(8000 * std::sin(i * 0.02)));
    for (int piece = 0; piece < 100; ++piece)
        tape.Add(piece * frames, {wave.begin() + piece * frames * 2, wave.begin() + (piece + 1) * frames * 2});

    std::vector<std::int16_t> heard;
    const auto read = [&](int count) {
        heard.resize(heard.size() + std::size_t(count) * 2);
        tape.Read(std::span(heard).last(std::size_t(count) * 2));
    };
    for (int i = 0; i < 40; ++i) {
        // The position given swings between 10 ms behind, exact and 10 ms ahead. The tape must not
        // chase it, or the output would differ from the wave.
        tape.Follow(i * frames + (i % 3 - 1) * frames, true);
        read(frames);
    }
    EXPECT_TRUE(std::equal(heard.begin(), heard.end(), wave.begin())) << "small differences are no matter";

    // From piece 40 to 70 is too far to ignore, so the tape leaps. The last of the ten pieces read
    // is number 79 of the wave, which means that the blend is over by then.
    tape.Follow(70 * frames, true);
    read(10 * frames);
    EXPECT_TRUE(std::equal(heard.end() - frames * 2, heard.end(), wave.begin() + 79 * frames * 2));
    tape.Follow(80 * frames, false);
    read(10 * frames);
    tape.Follow(80 * frames, true);
    // From piece 80 there are 20 left, so a read of 30 runs past the end and must close with
    // silence.
    read(30 * frames);
    EXPECT_EQ(heard.back(), 0) << "the tape is over";
    for (std::size_t i = 2; i < heard.size(); ++i)
        ASSERT_LT(std::abs(heard[i] - heard[i - 2]), 400) << i;
}

// The device writes its output to a file, which Heard reads back. Hum(10000) comes out at 6000, a
// factor of 0.6, and 20000 at 12000. Half the volume makes that 6000, and -20 dB is a tenth, which
// makes the music 600.
TEST_F(SpeakerTest, SourcesAreMixedByTheirVolumesAndLevelsWithoutClicks) {
    Start("disk");
    const Ref<AudioSource> music = Hum(10000, AudioGroup::Music), sound = Hum(20000, AudioGroup::Sounds);
    ASSERT_TRUE(ComesToRestAt(6000 + 12000));
    // The beginning is left out of the search for clicks, which covers the changes made from here
    // on.
    const std::ptrdiff_t started = std::ssize(Heard());
    sound->volume = 0.5f;
    AudioMixer::SetLevel("musicVolume", -20);
    ASSERT_TRUE(ComesToRestAt(600 + 6000));
    Lifecycle::Report(Lifecycle::Change::Pause);
    ASSERT_TRUE(ComesToRestAt(0));
    Lifecycle::Report(Lifecycle::Change::Resume);
    AudioMixer::SetLevel("soundsVolume", AudioMixer::off);
    ASSERT_TRUE(ComesToRestAt(600));
    music->Object().Destroy();
    ASSERT_TRUE(ComesToRestAt(0));

    const std::vector<std::int16_t> heard = Heard();
    const auto isClick = [](int a, int b) { return std::abs(a - b) > 100; };
    EXPECT_TRUE(std::adjacent_find(heard.begin() + started, heard.end(), isClick) == heard.end());
}

// Four rounds start 80 sources. If stopped ones kept their channels, a later round could run short
// and stay below 20 * 600 = 12000.
TEST_F(SpeakerTest, StoppedSoundsGiveTheirChannelsBack) {
    Start("disk");
    for (int round = 0; round < 4; ++round) {
        for (int source = 0; source < 20; ++source)
            Hum(1000, AudioGroup::Sounds);
        ASSERT_TRUE(ComesToRestAt(20 * 600));
        for (const Ref<AudioSource>& source : Scene::FindComponents<AudioSource>())
            source->Stop();
        ASSERT_TRUE(ComesToRestAt(0));
        loop->Frame(Loop::Picture::Skip);
    }
}

TEST_F(SpeakerTest, SoundsComeBackWithTheDevice) {
    Start("disk");
    Hum(10000, AudioGroup::Music);
    ASSERT_TRUE(ComesToRestAt(6000));
    std::filesystem::remove(output); // which the device writes on all the same
    SDL_Event loss{.type = SDL_AUDIODEVICEREMOVED};
    loss.adevice.which = 2;
    SDL_PushEvent(&loss);
    Hum(20000, AudioGroup::Sounds);
    // The file was removed above, so its return shows that the device was opened again. The frames
    // are needed for the loop to take up the event.
    ASSERT_TRUE(Testing::Eventually([&] { return loop->Frame(Loop::Picture::Skip), std::filesystem::exists(output); }));
    // The music from before the loss sounds together with the sound that was started while the
    // device was away.
    EXPECT_TRUE(ComesToRestAt(6000 + 12000));
}

TEST_F(SpeakerTest, TheGameGoesOnWithoutADevice) {
    Start("none such");
    const Ref<AudioSource> source = Hum(1000, AudioGroup::Music);
    loop->Frame(Loop::Picture::Skip);
    // Without a device nothing is heard, but the source keeps its state, so game code that asks
    // for it works as before.
    EXPECT_TRUE(source->IsPlaying());
}

} // namespace
} // namespace Quarrow::Runtime
