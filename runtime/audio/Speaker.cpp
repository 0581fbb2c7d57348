#include "runtime/audio/Speaker.h"

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

#include <SDL.h>
#include <SDL_mixer.h>

namespace Quarrow::Runtime {

namespace {

constexpr int channelCount = 32;
constexpr int bufferFrames = 512;                          // 12 ms
constexpr float glideStep = 1 / (0.01f * AudioClip::rate); // the whole way in 10 ms

/// On the device's thread. The library's own volumes are coarse, and change in one step.
void Fill(int /*channel*/, void* bytes, int size, void* owner) {
    Speaker::Voice& voice = *static_cast<Speaker::Voice*>(owner);
    const std::span samples(static_cast<std::int16_t*>(bytes), std::size_t(size) / sizeof(std::int16_t));
    if (!voice.stream(samples))
        voice.isOver = true;
    const float goal = voice.gain;
    float gain = voice.reached;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        if (i % AudioClip::channels == 0)
            gain = std::clamp(goal, gain - glideStep, gain + glideStep);
        samples[i] = std::int16_t(samples[i] * gain);
    }
    voice.reached = gain;
}

bool OpenDevice() {
    return Mix_OpenAudioDevice(AudioClip::rate, AUDIO_S16SYS, AudioClip::channels, bufferFrames, nullptr, 0) == 0;
}

int NoteLoss(void* isLost, SDL_Event* event) {
    // Devices that aren't in use have no number.
    if (event->type == SDL_AUDIODEVICEREMOVED && event->adevice.which != 0)
        *static_cast<std::atomic<bool>*>(isLost) = true;
    return 0;
}

} // namespace

std::unique_ptr<Speaker> Speaker::Open() {
    const bool started = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (started && OpenDevice())
        return std::make_unique<Speaker>(Key());
    Log::Warning(std::string("There is no sound: ") + SDL_GetError());
    if (started)
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return nullptr;
}

Speaker::Speaker(Key) : channels(std::size_t(Mix_AllocateChannels(channelCount))), driver(SDL_GetCurrentAudioDriver()) {
    SDL_AddEventWatch(NoteLoss, &isLost);
}

Speaker::~Speaker() {
    SDL_DelEventWatch(NoteLoss, &isLost);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::shared_ptr<Speaker::Voice> Speaker::Play(AudioStream stream, float gain) {
    if (!HasRoom())
        return nullptr;
    const auto channel = std::ranges::find(channels, nullptr);
    *channel = std::make_shared<Voice>(std::move(stream), gain, gain);
    Connect(std::size_t(channel - channels.begin()));
    return *channel;
}

/// The library knows only chunks in memory, so the stream's samples replace those of a silent one.
void Speaker::Connect(std::size_t index) {
    static std::array<Uint8, bufferFrames * AudioClip::channels * sizeof(std::int16_t)> silence{};
    static Mix_Chunk chunk{0, silence.data(), silence.size(), MIX_MAX_VOLUME};
    Mix_RegisterEffect(int(index), Fill, nullptr, channels[index].get());
    Mix_PlayChannel(int(index), &chunk, -1);
}

void Speaker::Update() {
    if (isLost && Time::RealNow() >= nextSearch)
        FindDevice();
    for (int index = 0; std::shared_ptr<Voice> & voice : channels) {
        if (voice && (voice->isOver || (voice->stopped && voice->reached == 0))) {
            Mix_HaltChannel(index);
            Mix_UnregisterAllEffects(index);
            voice = nullptr;
        }
        ++index;
    }
}

/// Only the same driver will do: another might take the hardware away from a sound server that is just starting.
void Speaker::FindDevice() {
    nextSearch = Time::RealNow() + 1;
    Mix_CloseAudio();
    SDL_AudioQuit();
    isLost = false; // before the device opens, as it may be lost again at once
    if (SDL_AudioInit(driver.c_str()) != 0 || !OpenDevice()) {
        isLost = true;
        return;
    }
    Mix_AllocateChannels(channelCount);
    for (std::size_t index = 0; index < channels.size(); ++index)
        if (channels[index])
            Connect(index);
}

} // namespace Quarrow::Runtime
