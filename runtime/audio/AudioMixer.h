// Mixes all clips that are playing, and keeps the volume levels of music and sounds.
#pragma once

#include "runtime/audio/AudioSource.h"
#include "runtime/audio/AudioTape.h"
#include "runtime/audio/Speaker.h"
#include "runtime/core/Service.h"

#include <array>

namespace Quarrow::Runtime {

/// While the game is paused, nothing can be heard, but clips play on.
class AudioMixer : public Service<AudioMixer> {
public:
    static constexpr float off = -80;
    /// Everything is played softer by this factor, which leaves room for music, a landing and the loudest clear at
    /// once.
    static constexpr float headroom = 0.6f;

    /// Raised when a source begins to play.
    Event<const AudioSource&> OnPlay;

    /// If `audible` is false or there is no sound device, everything works the same, but in silence.
    explicit AudioMixer(bool audible);

    /// The parameter is "musicVolume" or "soundsVolume"; any other name throws. Levels are in decibels, from `off`,
    /// which is silence, to 0, which is the level at the start.
    static float Level(std::string_view parameter);
    static void SetLevel(std::string_view parameter, float decibels);

    /// Plays the tape, as one of the sounds, until it is over.
    static void Play(std::shared_ptr<AudioTape> tape);

    /// Passes the volumes of this frame to the sound device.
    void Update();

private:
    friend class AudioSource;

    struct Playing {
        Ref<const AudioSource> source;
        AudioGroup group;
        double end;
        std::shared_ptr<Speaker::Voice> voice; // null in silence; what loops gets one as soon as possible
    };

    struct PlayingTape {
        std::shared_ptr<AudioTape> tape;
        std::shared_ptr<Speaker::Voice> voice; // null until a channel is free
    };

    void Start(const AudioSource& source);
    void Stop(const AudioSource& source);
    bool IsPlaying(const AudioSource& source) const;
    float& LevelOf(std::string_view parameter);
    void UpdateTapes();
    float Gain(float volume, AudioGroup group) const;

    std::array<float, 2> levels{};
    std::vector<Playing> playing;
    std::vector<PlayingTape> tapes;
    std::unique_ptr<Speaker> speaker;
};

} // namespace Quarrow::Runtime
