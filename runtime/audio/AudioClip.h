// A sound from sounds/<path>.wav, or a piece of music from sounds/<path>.ogg. The build renders these files from the
// recipes in assets/sounds/ and in the folders of the themes.
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

/// Fills in the next samples, with silence after the end. Returns false once the end has been reached.
using AudioStream = std::function<bool(std::span<std::int16_t>)>;

/// A sound's samples are kept in memory. Music is read when it is played, and decoded while it plays.
class AudioClip {
public:
    // Every clip is converted to this format.
    static constexpr int rate = 44100, channels = 2;

    static std::shared_ptr<AudioClip> Load(const std::string& path);
    AudioClip(std::string name, std::vector<std::int16_t> samples)
        : name(std::move(name)),
          frames(std::int64_t(samples.size() / channels)),
          samples(std::make_shared<const std::vector<std::int16_t>>(std::move(samples))) {}
    AudioClip(std::string name, std::filesystem::path music, std::int64_t frames)
        : name(std::move(name)), frames(frames), music(std::move(music)) {}

    /// The path from which the clip was loaded.
    const std::string& Name() const { return name; }
    /// In seconds.
    double Length() const { return double(frames) / rate; }
    /// Reads the clip from its beginning, in which the samples of the left and the right channel take turns. A loop has
    /// no end. The stream may outlive the clip, and another thread may use it.
    AudioStream Open(bool loop) const;
    /// All of it. This decodes music as a whole, which takes long.
    std::vector<std::int16_t> Samples() const;

private:
    std::string name;
    std::int64_t frames;                                      // of which each has a sample for every channel
    std::shared_ptr<const std::vector<std::int16_t>> samples; // null for music
    std::filesystem::path music;
};

} // namespace Quarrow::Runtime
