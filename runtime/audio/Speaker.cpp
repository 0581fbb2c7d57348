#include "runtime/audio/Speaker.h"

#include "runtime/core/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace Quarrow::Runtime {

namespace {

constexpr int channelCount = 32;
constexpr int bufferFrames = 512;                          // 12 ms
constexpr float glideStep = 1 / (0.01f * AudioClip::rate); // the whole way in 10 ms

/// On the device's thread. The library's own volumes are coarse, and change in one step.
void ApplyGain(int /*channel*/, void* bytes, int size, void* owner) {
    Speaker::Voice& voice = *static_cast<Speaker::Voice*>(owner);
    const std::span samples(static_cast<std::int16_t*>(bytes), std::size_t(size) / sizeof(std::int16_t));
    if (voice.tape)
        voice.tape->Read(samples);
    const float goal = voice.gain;
    float gain = voice.reached;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        if (i % AudioClip::channels == 0)
            gain = std::clamp(goal, gain - glideStep, gain + glideStep);
        samples[i] = std::int16_t(samples[i] * gain);
    }
    voice.reached = gain;
}

} // namespace

/// Keeps alive what the device's thread reads.
struct Speaker::Channel {
    std::shared_ptr<const AudioClip> clip;
    std::shared_ptr<Voice> voice;
    Mix_Chunk chunk{};
};

std::unique_ptr<Speaker> Speaker::Open() {
    const bool started = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (started
        && Mix_OpenAudioDevice(AudioClip::rate, AUDIO_S16SYS, AudioClip::channels, bufferFrames, nullptr, 0) == 0)
        return std::make_unique<Speaker>(Key());
    Log::Warning(std::string("There is no sound: ") + SDL_GetError());
    if (started)
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return nullptr;
}

Speaker::Speaker(Key) : channels(std::size_t(Mix_AllocateChannels(channelCount))) {}

Speaker::~Speaker() {
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::shared_ptr<Speaker::Voice> Speaker::Play(std::shared_ptr<const AudioClip> clip, float gain, bool loop) {
    return Play(std::move(clip), std::make_shared<Voice>(gain, gain), loop);
}

/// The library knows only clips, so the tape's samples replace those of a silent one.
std::shared_ptr<Speaker::Voice> Speaker::Play(std::shared_ptr<AudioTape> tape, float gain) {
    static const auto silence =
        std::make_shared<const AudioClip>("silence", std::vector<std::int16_t>(bufferFrames * AudioClip::channels));
    return Play(silence, std::make_shared<Voice>(gain, gain, false, std::move(tape)), true);
}

std::shared_ptr<Speaker::Voice> Speaker::Play(std::shared_ptr<const AudioClip> clip, std::shared_ptr<Voice> voice,
                                              bool loop) {
    const auto channel = std::ranges::find_if(channels, [](const Channel& one) { return !one.voice; });
    if (channel == channels.end())
        return nullptr;
    const auto bytes = std::as_bytes(clip->Samples());
    *channel = {
        std::move(clip),
        std::move(voice),
        {0, reinterpret_cast<Uint8*>(const_cast<std::byte*>(bytes.data())), Uint32(bytes.size()), MIX_MAX_VOLUME}};

    const int index = int(channel - channels.begin());
    Mix_RegisterEffect(index, ApplyGain, nullptr, channel->voice.get());
    Mix_PlayChannel(index, &channel->chunk, loop ? -1 : 0);
    return channel->voice;
}

void Speaker::FreeChannels() {
    for (int index = 0; Channel & channel : channels) {
        if (channel.voice && (!Mix_Playing(index) || (channel.voice->stopped && channel.voice->reached == 0))) {
            Mix_HaltChannel(index);
            Mix_UnregisterAllEffects(index);
            channel = {};
        }
        ++index;
    }
}

} // namespace Quarrow::Runtime
