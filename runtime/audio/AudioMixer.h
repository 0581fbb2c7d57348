// Where all that plays comes together, and the levels of music and sounds.
#pragma once

#include "runtime/audio/AudioSource.h"
#include "runtime/audio/Speaker.h"
#include "runtime/core/Service.h"

#include <array>

namespace Quarrow::Runtime {

/// While the game is paused nothing is heard, but clips run on.
class AudioMixer : public Service<AudioMixer> {
public:
    static constexpr float off = -80;

    /// A source has begun to play.
    Event<const AudioSource&> OnPlay;

    /// When it isn't audible, or there is no device, all works the same in silence.
    explicit AudioMixer(bool audible);

    /// "musicVolume" or "soundsVolume"; another name throws. In decibels, from `off` to 0, where both begin.
    static float Level(std::string_view parameter);
    static void SetLevel(std::string_view parameter, float decibels);

    /// Hands the frame's volumes to the device.
    void Update();

private:
    friend class AudioSource;

    struct Playing {
        Ref<const AudioSource> source;
        AudioGroup group;
        double end;
        std::shared_ptr<Speaker::Voice> voice; // null in silence
    };

    void Start(const AudioSource& source);
    void Stop(const AudioSource& source);
    bool IsPlaying(const AudioSource& source) const;
    float& LevelOf(std::string_view parameter);
    float Gain(const AudioSource& source, AudioGroup group) const;

    std::array<float, 2> levels{};
    std::vector<Playing> playing;
    std::unique_ptr<Speaker> speaker;
};

} // namespace Quarrow::Runtime
