/*
 * Plays one piece of music on a source of its own and sounds on a pool of sources used in turn.
 * Clips are looked up by name, first among the manager's own and then among those of the current
 * theme. The two switches act on the levels of the mixer, while the volume of a call is set on the
 * source, so neither disturbs the other. Initialize must come before any playing, since it builds
 * the dictionaries and the pool and reads the levels that mean "on".
 */
#include "app/media/AudioManager.h"

#include "app/log/L.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/scene/FieldList.h"
#include "runtime/scene/Resources.h"

namespace Quarrow::Vexa {

namespace {

const Registered<AudioManager> registeredAudioManager;
constexpr std::string_view musicLevel = "musicVolume", soundsLevel = "soundsVolume";

} // namespace

void AudioManager::Fields(FieldList& f) {
    f("musicAudioSource", &AudioManager::musicAudioSource)("soundSourceTemplate", &AudioManager::soundSourceTemplate);
    f("initialPoolSize", &AudioManager::initialPoolSize)("audioSourceName", &AudioManager::audioSourceName);
    f("defaultBgMusicVolume", &AudioManager::defaultBgMusicVolume)("muteVolume", &AudioManager::muteVolume);
    f("constants", &AudioManager::constants)("soundTestAudio", &AudioManager::soundTestAudio);
    f("musicFiles", &AudioManager::musicFiles)("soundFiles", &AudioManager::soundFiles);
}

void AudioManager::Initialize(const AudioManagerData& settings) {
    BaseManager::Initialize(settings);
    musicDictionary = ByName(musicFiles);
    soundsDictionary = ByName(soundFiles);
    MakePool();
    // Both levels must be read before the switches are applied. Otherwise a muted level would be
    // remembered as the one to return to.
    initialMusicVolume = AudioMixer::Level(musicLevel);
    initialSoundsVolume = AudioMixer::Level(soundsLevel);
    SetMusicActive(settings.musicEnabled);
    SetSoundsActive(settings.soundEnabled);
    // Sounds that are asked for by event play at the default volume of 1.
    EventSystem::Current().OnSound.Add(this, [this](const std::string& id) { PlaySound(id); });
    initialized = true;
}

// Empty references are skipped. If two clips share a name, emplace keeps the first.
AudioManager::ClipsByName AudioManager::ByName(const Clips& clips) {
    ClipsByName byName;
    for (const auto& clip : clips)
        if (clip)
            byName.emplace(clip->Name(), clip);
    return byName;
}

// A clip of the manager hides a theme clip of the same name. The references in the list spare a
// copy of both maps on each call.
std::shared_ptr<const AudioClip> AudioManager::Find(std::string_view id, const ClipsByName& own,
                                                    const ClipsByName& ofTheme) {
    for (const ClipsByName& clips : {std::cref(own), std::cref(ofTheme)})
        if (const auto found = clips.find(id); found != clips.end())
            return found->second;
    return nullptr;
}

void AudioManager::UseThemeClips(const std::string& music, const std::vector<std::string>& sounds) {
    const auto load = [](const std::vector<std::string>& names) {
        Clips clips;
        for (const std::string& name : names)
            if (!name.empty())
                clips.push_back(Resources::Require<AudioClip>(name));
        return ByName(clips);
    };
    // Each set replaces the old one only after it has loaded completely. If a sound is missing,
    // the new music is therefore in place already while the old sounds remain.
    themeMusic = load({music});
    themeSounds = load(sounds);
    // A source shares ownership of its clip, so idle ones must let go before the unused clips are
    // unloaded. Sources that are still playing keep theirs.
    for (const Ref<AudioSource>& source : soundAudioSources)
        if (!source->IsPlaying())
            source->clip = nullptr;
    Resources::UnloadUnused<AudioClip>();
}

void AudioManager::MakePool() {
    // With the default values this makes AudioSourceObject_0 to AudioSourceObject_7.
    for (int index = 0; index < initialPoolSize; ++index) {
        const Ref<SceneObject> copy = soundSourceTemplate->Object().Instantiate(Object());
        copy->SetName(audioSourceName + std::to_string(index));
        soundAudioSources.push_back(copy->GetComponent<AudioSource>());
    }
}

/// The mixer outlasts a restart, and the next manager would take a muted level for the one that means "on".
void AudioManager::OnDestroy() {
    // Without Initialize the remembered levels are still 0, and restoring them would change the
    // mixer.
    if (!initialized)
        return;
    SetMusicActive(true);
    SetSoundsActive(true);
}

void AudioManager::PlayMusic(std::string_view id, bool playInLoop, float volume, bool forceRestart) {
    const auto clip = Find(id, musicDictionary, themeMusic);
    if (!clip)
        return;
    // Set before the early return below, so a repeated call can change the volume of running music
    // without restarting it.
    musicAudioSource->volume = std::clamp(volume, 0.0f, 1.0f);
    if (musicAudioSource->IsPlaying() && id == currentMusicId && !forceRestart)
        return;
    currentMusicId = id;
    musicAudioSource->clip = clip;
    musicAudioSource->loop = playInLoop;
    musicAudioSource->Play();
}

void AudioManager::StopMusic() {
    musicAudioSource->Stop();
    // Forgets the id along with the sound, so currentMusicId doesn't name music that was stopped
    // here.
    currentMusicId.clear();
}

void AudioManager::PlaySound(std::string_view id, float volume) {
    const auto clip = Find(id, soundsDictionary, themeSounds);
    if (!clip || soundAudioSources.empty())
        return L::Error("No sfx to play!");
    // The index only grows, and the remainder picks the source: with 8 sources the ninth sound has
    // index 8 and gets source 0 again. A call that fails above doesn't use up a turn.
    AudioSource& source = *soundAudioSources[soundIndex++ % soundAudioSources.size()];
    source.clip = clip;
    source.volume = std::clamp(volume, 0.0f, 1.0f);
    source.Play();
}

void AudioManager::StopAllSFX() {
    for (const Ref<AudioSource>& source : soundAudioSources)
        source->Stop();
}

// The source isn't touched, so music that is switched on again is heard from where it has got to,
// not from its start.
void AudioManager::SetMusicActive(bool isOn) {
    AudioMixer::SetLevel(musicLevel, isOn ? initialMusicVolume : muteVolume);
}

void AudioManager::SetSoundsActive(bool isOn) {
    AudioMixer::SetLevel(soundsLevel, isOn ? initialSoundsVolume : muteVolume);
}

} // namespace Quarrow::Vexa
