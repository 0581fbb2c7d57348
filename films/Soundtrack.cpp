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
            voices.push_back({source.clip, loudness * source.volume / 32768});
    });
}

std::vector<float> Soundtrack::Mix(double seconds) {
    samplesDue += seconds * AudioClip::rate;
    const auto count = std::size_t(samplesDue);
    samplesDue -= double(count);

    std::vector<float> mixed(count * AudioClip::channels);
    for (Voice& voice : voices) {
        const auto rest = voice.clip->Samples().subspan(voice.position);
        const std::size_t length = std::min(rest.size(), mixed.size());
        for (std::size_t i = 0; i < length; ++i)
            mixed[i] += voice.gain * float(rest[i]);
        voice.position += length;
    }
    std::erase_if(voices, [](const Voice& voice) { return voice.position == voice.clip->Samples().size(); });
    return mixed;
}

} // namespace Quarrow::Films
