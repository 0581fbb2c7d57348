/*
 * Lets an object of the scene play a clip, but leaves the playing itself to the AudioMixer, which
 * finds a source by its address.
 */
#include "runtime/audio/AudioSource.h"

#include "runtime/audio/AudioMixer.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

namespace {
const Registered<AudioSource> registeredAudioSource;
}

void AudioSource::Fields(FieldList& f) {
    f("clip", &AudioSource::clip)("loop", &AudioSource::loop)("group", &AudioSource::group);
    f("volume", &AudioSource::volume)("playOnEnable", &AudioSource::playOnEnable);
    f.Operation("Play", &AudioSource::Play).Operation("Stop", &AudioSource::Stop);
}

void AudioSource::Play() {
    // Comes before the test, so the old clip ends even if no new one can start, and the mixer
    // keeps one entry per source.
    Stop();
    if (clip && IsRunning())
        AudioMixer::Current().Start(*this);
}

void AudioSource::Stop() {
    AudioMixer::Current().Stop(*this);
}

bool AudioSource::IsPlaying() const {
    return AudioMixer::Current().IsPlaying(*this);
}

void AudioSource::OnEnable() {
    if (playOnEnable)
        Play();
}

} // namespace Quarrow::Runtime
