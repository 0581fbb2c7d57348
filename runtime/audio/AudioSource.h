// Plays one clip at a time.
#pragma once

#include "runtime/audio/AudioClip.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {

/// Each group has a volume level in the AudioMixer.
enum class AudioGroup { Sounds, Music };

/// The clip stops when the component is disabled or its object is deactivated.
class AudioSource : public Component {
public:
    // A change of these three takes effect at the next Play.
    std::shared_ptr<const AudioClip> clip;
    bool loop = false;
    AudioGroup group = AudioGroup::Sounds;
    /// From 0 to 1. It may change while the clip plays.
    float volume = 1;
    bool playOnEnable = false;

    static void Fields(FieldList& f);

    /// Stops what is playing, and plays the clip from its beginning. Without a clip, or while the component isn't
    /// running, nothing is played.
    void Play();
    void Stop();
    /// Whether the clip's time isn't over yet, even if nothing can be heard.
    bool IsPlaying() const;

private:
    void OnEnable() override;
    void OnDisable() override { Stop(); }
};

} // namespace Quarrow::Runtime
