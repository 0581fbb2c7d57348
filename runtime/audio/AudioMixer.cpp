/*
 * Keeps lists of the sources and tapes that play, and turns their volumes into gains for the
 * voices of the speaker. AudioSource adds and removes its entries through Start and Stop; Update,
 * once a frame, drops those whose time is over and passes on new gains. The end of a clip is
 * judged by the clock and not by the device, so the game finds the same clips playing when there
 * is no sound.
 */
#include "runtime/audio/AudioMixer.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/core/Words.h"
#include "runtime/device/Lifecycle.h"

#include <cmath>

namespace Quarrow::Runtime {

namespace {

/// What is no number counts as the least.
float Within(float value, float least, float most) {
    return value > least ? std::min(value, most) : least;
}

// The stream never reports an end, as silence on a tape may be just a gap between pieces.
// UpdateTapes stops the voice once the tape is over.
AudioStream StreamOf(std::shared_ptr<AudioTape> tape) {
    return [tape = std::move(tape)](std::span<std::int16_t> samples) {
        tape->Read(samples);
        return true;
    };
}

} // namespace

AudioMixer::AudioMixer(bool audible) : speaker(audible ? Speaker::Open() : nullptr) {}

float AudioMixer::Level(std::string_view parameter) {
    return Current().LevelOf(parameter);
}

void AudioMixer::SetLevel(std::string_view parameter, float decibels) {
    Current().LevelOf(parameter) = Within(decibels, off, 0);
}

void AudioMixer::Update() {
    // Done before the test for a speaker, so that the list shrinks in silence too. A loop ends at
    // INFINITY and leaves only by Stop.
    std::erase_if(playing, [now = Time::RealNow()](const Playing& one) { return one.end <= now; });
    if (!speaker)
        return;
    for (Playing& one : playing) {
        const float gain = one.source ? Gain(one.source->volume, one.group) : 0;
        // Only a loop gets a voice later on. Any other clip that found no free channel stays
        // silent, as it would now start behind its own time. HasRoom comes first so that music
        // isn't opened in vain.
        if (one.voice)
            one.voice->gain = gain;
        else if (one.source && one.end == INFINITY && speaker->HasRoom())
            one.voice = speaker->Play(one.source->clip->Open(/*loop*/ true), gain);
    }
    UpdateTapes();
    speaker->Update();
}

void AudioMixer::Start(const AudioSource& source) {
    playing.push_back(
        {source, source.group, source.loop ? INFINITY : Time::RealNow() + source.clip->Length(),
         speaker ? speaker->Play(source.clip->Open(source.loop), Gain(source.volume, source.group)) : nullptr});
    Guarded("OnPlay", [&] { OnPlay(source); });
}

void AudioMixer::Play(std::shared_ptr<AudioTape> tape) {
    if (Current().speaker)
        Current().tapes.push_back({std::move(tape), nullptr});
}

void AudioMixer::UpdateTapes() {
    for (auto& [tape, voice] : tapes) {
        const float gain = Gain(tape->volume, AudioGroup::Sounds);
        if (!voice && !tape->isOver)
            voice = speaker->Play(StreamOf(tape), gain);
        else if (voice && !tape->isOver)
            voice->gain = gain;
        else if (voice)
            voice->Stop();
    }
    // Comes after the loop, which needs the entry to stop its voice.
    std::erase_if(tapes, [](const PlayingTape& one) { return one.tape->isOver; });
}

void AudioMixer::Stop(const AudioSource& source) {
    // AudioSource::Play calls Stop before Start, so there is at most one entry to find.
    const auto found = std::ranges::find(playing, &source, [](const Playing& one) { return one.source.Get(); });
    if (found == playing.end())
        return;
    if (found->voice)
        found->voice->Stop();
    playing.erase(found);
}

// Compares the time as well, because entries that are over stay in the list until the next Update.
bool AudioMixer::IsPlaying(const AudioSource& source) const {
    return std::ranges::any_of(
        playing, [&](const Playing& one) { return one.source.Get() == &source && Time::RealNow() < one.end; });
}

float& AudioMixer::LevelOf(std::string_view parameter) {
    // The words must keep the order of AudioGroup, since Gain looks up the same levels by group.
    return levels[std::size_t(ParseChoice(parameter, "soundsVolume musicVolume"))];
}

float AudioMixer::Gain(float volume, AudioGroup group) const {
    const float level = levels[std::size_t(group)];
    // Silence needs its own case: the formula would still give a factor of 0.0001 at -80 decibels.
    if (level <= off || Lifecycle::IsPaused())
        return 0;
    // Twenty decibels are a factor of ten: a volume of 0.5 at a level of -20 gives 0.6 * 0.5 * 0.1
    // = 0.03.
    return headroom * Within(volume, 0, 1) * std::pow(10.0f, level / 20);
}

} // namespace Quarrow::Runtime
