#include "runtime/audio/AudioClip.h"

#include "runtime/scene/Resources.h"

#include <SDL.h>

namespace Quarrow::Runtime {

namespace {

/// Empty when it can't be read.
std::vector<std::int16_t> Decode(const std::filesystem::path& file) {
    SDL_AudioSpec form;
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV(file.c_str(), &form, &bytes, &size))
        return {};
    const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(bytes, SDL_FreeWAV);
    if (form.format == AUDIO_S16SYS && form.channels == AudioClip::channels && form.freq == AudioClip::rate) {
        const auto* const first = reinterpret_cast<const std::int16_t*>(bytes);
        return {first, first + size / sizeof(std::int16_t)};
    }
    const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> stream(
        SDL_NewAudioStream(form.format, form.channels, form.freq, AUDIO_S16SYS, AudioClip::channels, AudioClip::rate),
        SDL_FreeAudioStream);
    if (!stream || SDL_AudioStreamPut(stream.get(), bytes, int(size)) != 0 || SDL_AudioStreamFlush(stream.get()) != 0)
        return {};

    const int available = SDL_AudioStreamAvailable(stream.get());
    std::vector<std::int16_t> samples(std::size_t(available) / sizeof(std::int16_t));
    SDL_AudioStreamGet(stream.get(), samples.data(), available);
    return samples;
}

} // namespace

std::shared_ptr<AudioClip> AudioClip::Load(const std::string& path) {
    const std::optional<std::filesystem::path> file = Resources::FindFile("sounds/" + path + ".wav");
    if (!file)
        return nullptr;
    std::vector<std::int16_t> samples = Decode(*file);
    if (samples.empty())
        throw Exception("The sound \"" + path + "\" is empty or broken");
    return std::make_shared<AudioClip>(path, std::move(samples));
}

} // namespace Quarrow::Runtime
