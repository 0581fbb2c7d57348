/*
 * Finds the file of a clip and turns it into streams of 16-bit stereo samples. Load prefers a
 * .wav, which it decodes at once and keeps in memory, to an .ogg, of which it keeps only the path
 * and the length. Open gives each stream a reader of its own, and StreamFrom adds looping and the
 * silence after the end in the same way for both kinds.
 */
#include "runtime/audio/AudioClip.h"

#include "runtime/audio/OggFile.h"
#include "runtime/device/Files.h"
#include "runtime/scene/Resources.h"

#include <SDL.h>

namespace Quarrow::Runtime {

namespace {

using SampleList = std::vector<std::int16_t>;

/// Empty when it can't be read.
SampleList DecodeWave(const std::filesystem::path& file) {
    SDL_AudioSpec form;
    Uint8* bytes = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV(file.c_str(), &form, &bytes, &size))
        return {};
    // SDL allocates the bytes, and this frees them on every way out below.
    const std::unique_ptr<Uint8, void (*)(Uint8*)> owner(bytes, SDL_FreeWAV);
    if (form.format == AUDIO_S16SYS && form.channels == AudioClip::channels && form.freq == AudioClip::rate) {
        const auto* const first = reinterpret_cast<const std::int16_t*>(bytes);
        return {first, first + size / sizeof(std::int16_t)};
    }
    const std::unique_ptr<SDL_AudioStream, void (*)(SDL_AudioStream*)> stream(
        SDL_NewAudioStream(form.format, form.channels, form.freq, AUDIO_S16SYS, AudioClip::channels, AudioClip::rate),
        SDL_FreeAudioStream);
    // The converter holds samples back until it is flushed; without that, the end of the sound
    // could be missing.
    if (!stream || SDL_AudioStreamPut(stream.get(), bytes, int(size)) != 0 || SDL_AudioStreamFlush(stream.get()) != 0)
        return {};

    const int available = SDL_AudioStreamAvailable(stream.get());
    // SDL counts bytes here, so 8 available bytes make 4 samples, which are 2 frames.
    SampleList samples(std::size_t(available) / sizeof(std::int16_t));
    SDL_AudioStreamGet(stream.get(), samples.data(), available);
    return samples;
}

/// Reads samples from memory, as OggFile does from its file.
class SampleReader {
public:
    explicit SampleReader(std::shared_ptr<const SampleList> samples) : samples(std::move(samples)) {}

    // Returns fewer samples than asked for near the end, and 0 at it. With 10 samples, `at` at 8
    // and a target of 4, it copies 2, and the next call copies none.
    std::size_t Read(std::span<std::int16_t> target) {
        const auto next = std::span(*samples).subspan(at).first(std::min(target.size(), samples->size() - at));
        std::ranges::copy(next, target.begin());
        at += next.size();
        return next.size();
    }
    void Rewind() { at = 0; }

private:
    // Shared with the clip, so the stream may outlive it. The place in them belongs to this reader
    // alone, so streams of one clip don't disturb each other.
    std::shared_ptr<const SampleList> samples;
    std::size_t at = 0;
};

// The returned function owns the reader. Whenever the reader falls short, a loop rewinds it and
// fills the rest: a sound of 100 samples meets a request for 250 with 100, 100 and 50.
template <class Reader>
AudioStream StreamFrom(std::shared_ptr<Reader> reader, bool loop) {
    return [reader = std::move(reader), loop](std::span<std::int16_t> rest) {
        for (bool isAtBegin = false; !rest.empty();) {
            const std::size_t count = reader->Read(rest);
            rest = rest.subspan(count);
            if (rest.empty())
                break;
            // When nothing comes right after a rewind, there is nothing to repeat, and even a loop
            // ends here instead of going round forever.
            if (!loop || (isAtBegin && count == 0)) {
                std::ranges::fill(rest, std::int16_t(0));
                return false;
            }
            reader->Rewind();
            isAtBegin = true;
        }
        return true;
    };
}

std::shared_ptr<OggFile> OpenMusic(const std::filesystem::path& file) {
    return std::make_shared<OggFile>(ReadFile(file).value_or(""));
}

} // namespace

// Returns null when neither file is found, and throws when the one found can't be used. A broken
// .wav doesn't make it fall back to the .ogg.
std::shared_ptr<AudioClip> AudioClip::Load(const std::string& path) {
    if (const auto wave = Resources::FindFile("sounds/" + path + ".wav")) {
        SampleList samples = DecodeWave(*wave);
        if (samples.empty())
            throw Exception("The sound \"" + path + "\" is empty or broken");
        return std::make_shared<AudioClip>(path, std::move(samples));
    }
    const auto music = Resources::FindFile("sounds/" + path + ".ogg");
    if (!music)
        return nullptr;
    try {
        // This decoder serves only to find the length and is then dropped, but it also makes bad
        // music fail on loading rather than on playing.
        return std::make_shared<AudioClip>(path, *music, OpenMusic(*music)->Length());
    } catch (const Exception& e) {
        throw Exception("The music \"" + path + "\" can't be played: " + e.what());
    }
}

AudioStream AudioClip::Open(bool loop) const {
    if (samples)
        return StreamFrom(std::make_shared<SampleReader>(samples), loop);
    return StreamFrom(OpenMusic(music), loop);
}

std::vector<std::int16_t> AudioClip::Samples() const {
    if (samples)
        return *samples;
    // Sized by the length found in Load, so that one call of the stream fills it.
    std::vector<std::int16_t> all(std::size_t(frames * channels));
    Open(false)(all);
    return all;
}

} // namespace Quarrow::Runtime
