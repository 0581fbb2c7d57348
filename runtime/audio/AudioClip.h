// A sound or a piece of music, from sounds/<path>.wav. The build renders those from assets/sounds/sounds.txt.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

class AudioClip {
public:
    // Every clip is held in the form in which it is played.
    static constexpr int rate = 44100, channels = 2;

    static std::shared_ptr<AudioClip> Load(const std::string& path);
    AudioClip(std::string name, std::vector<std::int16_t> samples)
        : name(std::move(name)), samples(std::move(samples)) {}

    /// The path that it was loaded by.
    const std::string& Name() const { return name; }
    /// In seconds.
    double Length() const { return double(samples.size()) / (rate * channels); }
    /// Left and right in turn.
    std::span<const std::int16_t> Samples() const { return samples; }

private:
    std::string name;
    std::vector<std::int16_t> samples;
};

} // namespace Quarrow::Runtime
