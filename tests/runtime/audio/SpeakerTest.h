// A test of what can be heard.
#pragma once

#include "runtime/Loop.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/scene/SceneObject.h"
#include "runtime/stage/Eventually.h"
#include "runtime/stage/ScriptedClock.h"
#include "runtime/stage/ScriptedHost.h"
#include "runtime/stage/TemporaryFolder.h"
#include "tests/support/ScopedVariable.h"

#include <gtest/gtest.h>

#include <fstream>

namespace Quarrow::Runtime {

/// The real mixer, whose device is a file.
class SpeakerTest : public testing::Test {
protected:
    // Members are destroyed in reverse order. The loop therefore goes first, while its clock, host
    // and environment still exist, and the folder goes last.
    const Testing::TemporaryFolder folder;
    const std::filesystem::path output = folder.Path() / "output";
    // SDL's disk driver writes raw samples to the path in the first variable and waits the
    // milliseconds in the second between buffers.
    const Testing::ScopedVariable file{"SDL_DISKAUDIOFILE", output}, delay{"SDL_DISKAUDIODELAY", "1"};
    std::optional<Testing::ScopedVariable> driver;
    Testing::ScriptedClock clock;
    Testing::ScriptedHost host;
    std::optional<Loop> loop;

    // The driver's name must be in the environment before the loop is built, since SDL looks it up
    // when audio starts.
    void Start(const char* driverName) {
        driver.emplace("SDL_AUDIODRIVER", driverName);
        loop.emplace(Machine{.clock = clock, .host = host, .resourceFolders = {}});
    }

    /// Loops one value.
    static Ref<AudioSource> Hum(std::int16_t value, AudioGroup group) {
        const auto source = SceneObject::Create("Hum")->AddComponent<AudioSource>();
        // Equal samples leave no step where the clip starts over.
        source->clip = std::make_shared<AudioClip>("hum", std::vector<std::int16_t>(700, value));
        source->group = group;
        source->loop = true;
        source->Play();
        return source;
    }

    std::vector<std::int16_t> Heard(std::size_t lastSamples = SIZE_MAX) const {
        // Two bytes make a sample. With 10000 written and 4096 wanted, reading starts at byte
        // 11808; with fewer written than wanted, all of them come back.
        const std::size_t written = std::filesystem::file_size(output) / 2;
        std::vector<std::int16_t> samples(std::min(written, lastSamples));
        std::ifstream(output, std::ios::binary)
            .seekg(std::streamoff(written - samples.size()) * 2)
            .read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size()) * 2);
        return samples;
    }

    // Runs a frame before each look. Fewer than 4096 samples in the file can't pass, and sound
    // from before those last 4096 doesn't count.
    bool ComesToRestAt(int value) {
        return Testing::Eventually([&] {
            loop->Frame(Loop::Picture::Skip);
            return std::ranges::count_if(Heard(4096), [&](int sample) { return std::abs(sample - value) <= 2; })
                   == 4096;
        });
    }
};

} // namespace Quarrow::Runtime
