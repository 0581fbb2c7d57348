// Plays music and sounds by name, under the player's two switches. assets/Managers/AudioManager.xml lists the clips of
// the screens, which are always at hand; a theme brings its own.
#pragma once

#include "app/core/BaseManager.h"
#include "app/media/AudioManagerConstants.h"
#include "runtime/audio/AudioMixer.h"

#include <map>

namespace Quarrow::Vexa {

struct AudioManagerData : ManagerData {
    bool musicEnabled = true, soundEnabled = true;
};

/// Volumes go from 0 to 1. Music and sounds that are switched off play on, but muted.
class AudioManager : public BaseManager<AudioManagerData> {
public:
    static void Fields(FieldList& f);

    void Initialize(const AudioManagerData& settings) override;

    /// Music that is playing already goes on at the new volume, unless it is forced to restart. An unknown id is
    /// ignored.
    void PlayMusic(std::string_view id, bool playInLoop, float volume, bool forceRestart);
    void StopMusic();
    /// The sources of the pool take turns: a sound is cut off when its source's turn comes again.
    void PlaySound(std::string_view id, float volume = 1);
    void StopAllSFX();

    /// Loads the clips of the theme that is about to be played, and lets go of those of the one before. Throws if a
    /// clip is missing.
    void UseThemeClips(const std::string& music, const std::vector<std::string>& sounds);

    void SetMusicActive(bool isOn);
    void SetSoundsActive(bool isOn);

    float DefaultBgMusicVolume() const { return defaultBgMusicVolume; }
    const AudioManagerConstants& Constants() const { return constants; }
    /// The sound to play when the player has flipped the sound switch.
    const std::string& SoundTestAudio() const { return soundTestAudio; }

private:
    using Clips = std::vector<std::shared_ptr<const AudioClip>>;
    using ClipsByName = std::map<std::string, std::shared_ptr<const AudioClip>, std::less<>>;

    static ClipsByName ByName(const Clips& clips);
    static std::shared_ptr<const AudioClip> Find(std::string_view id, const ClipsByName& own,
                                                 const ClipsByName& ofTheme);
    void MakePool();
    void OnDestroy() override;

    Ref<AudioSource> musicAudioSource;
    std::vector<Ref<AudioSource>> soundAudioSources;
    Ref<AudioSource> soundSourceTemplate;
    int initialPoolSize = 8;
    float defaultBgMusicVolume = 0.5f;
    std::string audioSourceName = "AudioSourceObject_";
    float initialMusicVolume = 0, initialSoundsVolume = 0, muteVolume = AudioMixer::off; // in decibels
    std::string currentMusicId;
    AudioManagerConstants constants;
    std::string soundTestAudio;
    Clips musicFiles, soundFiles;
    ClipsByName musicDictionary, soundsDictionary, themeMusic, themeSounds;
    std::size_t soundIndex = 0;
};

} // namespace Quarrow::Vexa
