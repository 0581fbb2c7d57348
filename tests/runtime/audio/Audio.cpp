#include "runtime/audio/AudioMixer.h"

#include "runtime/core/Time.h"
#include "runtime/device/Files.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/scene/FieldList.h"
#include "tests/support/Eventually.h"
#include "tests/support/ScopedVariable.h"
#include "tests/support/StageTest.h"

#include <fstream>

namespace Quarrow::Runtime {
namespace {

using namespace Testing;
using Texts = std::vector<std::string>;

using AudioTest = StageTest;

TEST_F(AudioTest, ASourcePlaysForTheLengthOfItsClipFromItsLastStart) {
    const auto source = Make(R"(<Object><AudioSource clip="clear1"/></Object>)")->GetComponent<AudioSource>();
    EXPECT_FALSE(source->IsPlaying());
    Time::SetScale(0);
    source->Play();
    Play(0.5);
    source->Play();
    Play(0.75);
    EXPECT_TRUE(source->IsPlaying());
    Play(0.1);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(TakeSounds(), (Texts{"clear1", "clear1"}));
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
    EXPECT_EQ(TakeSounds().size(), 2u);
}

TEST_F(AudioTest, LevelsHaveNamesAndLimits) {
    AudioMixer::SetLevel("musicVolume", -200);
    EXPECT_EQ(AudioMixer::Level("musicVolume"), AudioMixer::off);
    EXPECT_EQ(AudioMixer::Level("soundsVolume"), 0);
    EXPECT_THROW(AudioMixer::Level("voiceVolume"), Exception);
}

TEST_F(AudioTest, AMissingClipIsNoneAndABrokenOneThrows) {
    resources.Write("sounds/broken.wav", "RIFF");
    EXPECT_EQ(Resources::Load<AudioClip>("missing"), nullptr);
    EXPECT_THROW(Resources::Load<AudioClip>("broken"), Exception);
}

TEST_F(AudioTest, EverySoundIsAudibleHasRoomAndEndsWhereItBegins) {
    const Texts paths = Resources::List("sounds", ".wav");
    EXPECT_GE(paths.size(), 12u);
    for (const std::string& path : paths) {
        SCOPED_TRACE(path);
        const auto samples = Resources::Require<AudioClip>(path.substr(path.find('/') + 1))->Samples();
        const auto [low, high] = std::ranges::minmax(samples);
        const double peak = 20 * std::log10(std::max(-low, int(high)) / 32768.0);
        EXPECT_NEAR(peak, -12, 10);
        EXPECT_LT(std::abs(samples.front()), 1000);
        EXPECT_NEAR(samples.back(), samples.front(), 100);
    }
}

/// The real mixer, whose device is a file.
struct SpeakerTest : testing::Test {
    const TemporaryFolder folder;
    const std::filesystem::path output = folder.Path() / "output";
    const ScopedVariable file{"SDL_DISKAUDIOFILE", output}, delay{"SDL_DISKAUDIODELAY", "1"};
    std::optional<ScopedVariable> driver;
    ScriptedClock clock;
    ScriptedHost host;
    std::optional<Loop> loop;

    void Start(const char* driverName) {
        driver.emplace("SDL_AUDIODRIVER", driverName);
        loop.emplace(Machine{.clock = clock, .host = host, .resourceFolders = {}});
    }

    /// Loops one value.
    static Ref<AudioSource> Hum(std::int16_t value, AudioGroup group) {
        const auto source = SceneObject::Create("Hum")->AddComponent<AudioSource>();
        source->clip = std::make_shared<AudioClip>("hum", std::vector<std::int16_t>(700, value));
        source->group = group;
        source->loop = true;
        source->Play();
        return source;
    }

    std::vector<std::int16_t> Heard(std::size_t lastSamples = SIZE_MAX) const {
        const std::size_t written = std::filesystem::file_size(output) / 2;
        std::vector<std::int16_t> samples(std::min(written, lastSamples));
        std::ifstream(output, std::ios::binary)
            .seekg(std::streamoff(written - samples.size()) * 2)
            .read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size()) * 2);
        return samples;
    }

    bool ComesToRestAt(int value) {
        return Eventually([&] {
            loop->Frame(Loop::Picture::Skip);
            return std::ranges::count_if(Heard(4096), [&](int sample) { return std::abs(sample - value) <= 2; })
                   == 4096;
        });
    }
};

TEST_F(SpeakerTest, SourcesAreMixedByTheirVolumesAndLevelsWithoutClicks) {
    Start("disk");
    const Ref<AudioSource> music = Hum(10000, AudioGroup::Music), sound = Hum(20000, AudioGroup::Sounds);
    ASSERT_TRUE(ComesToRestAt(6000 + 12000));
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

TEST_F(SpeakerTest, TheGameGoesOnWithoutADevice) {
    Start("none such");
    const Ref<AudioSource> source = Hum(1000, AudioGroup::Music);
    loop->Frame(Loop::Picture::Skip);
    EXPECT_TRUE(source->IsPlaying());
}

} // namespace
} // namespace Quarrow::Runtime
