#include "films/Soundtrack.h"

#include "runtime/audio/AudioMixer.h"

namespace Quarrow::Films {

using namespace Runtime;

namespace {

/// A film is heard over the music of a screen, so it comes without its own, and softer than a game.
constexpr float loudness = 0.5f;

} // namespace

Soundtrack::Soundtrack() {
    AudioMixer::Current().OnPlay.Add(this, [this](const AudioSource& source) {
        if (source.group == AudioGroup::Sounds)
            voices.push_back({source.clip->Open(false), loudness * source.volume / 32768});
    });
}

std::vector<float> Soundtrack::Mix(double seconds) {
    samplesDue += seconds * AudioClip::rate;
    const auto count = std::size_t(samplesDue);
    samplesDue -= double(count);

    std::vector<float> mixed(count * AudioClip::channels);
    std::vector<std::int16_t> samples(mixed.size());
    std::erase_if(voices, [&](const Voice& voice) {
        const bool goesOn = voice.stream(samples);
        for (std::size_t i = 0; i < mixed.size(); ++i)
            mixed[i] += voice.gain * float(samples[i]);
        return !goesOn;
    });
    return mixed;
}

} // namespace Quarrow::Films
