// Plays one clip at a time.
#pragma once

#include "runtime/audio/AudioClip.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {

/// Each has its level in the AudioMixer.
enum class AudioGroup { Sounds, Music };
constexpr std::string_view NamesOf(AudioGroup) {
    return "sounds music";
}

/// It stops when it is disabled or hidden.
class AudioSource : public Component {
public:
    // Play reads these three.
    std::shared_ptr<const AudioClip> clip;
    bool loop = false;
    AudioGroup group = AudioGroup::Sounds;
    /// From 0 to 1. It may change while the clip plays.
    float volume = 1;
    bool playOnEnable = false;

    static void Fields(FieldList& f);

    /// From the beginning, in place of what it was playing. Silent without a clip, and while it isn't running.
    void Play();
    void Stop();
    /// Goes by real time, whether or not anything can be heard.
    bool IsPlaying() const;

private:
    void OnEnable() override;
    void OnDisable() override { Stop(); }
};

} // namespace Quarrow::Runtime
