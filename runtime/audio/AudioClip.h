// A sound or a piece of music, from sounds/<path>.wav. The build renders these files from assets/sounds/sounds.txt.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

class AudioClip {
public:
    // Every clip is converted to this format when it is loaded.
    static constexpr int rate = 44100, channels = 2;

    static std::shared_ptr<AudioClip> Load(const std::string& path);
    AudioClip(std::string name, std::vector<std::int16_t> samples)
        : name(std::move(name)), samples(std::move(samples)) {}

    /// The path from which the clip was loaded.
    const std::string& Name() const { return name; }
    /// In seconds.
    double Length() const { return double(samples.size()) / (rate * channels); }
    /// The samples of the left and the right channel take turns.
    std::span<const std::int16_t> Samples() const { return samples; }

private:
    std::string name;
    std::vector<std::int16_t> samples;
};

} // namespace Quarrow::Runtime
