// Decodes Ogg Vorbis piece by piece.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

namespace Quarrow::Runtime {

class OggFile {
public:
    /// Throws if this is no Ogg Vorbis in the format of AudioClip.
    explicit OggFile(std::string bytes);
    ~OggFile();

    /// The number of frames, of which each has a sample for every channel.
    std::int64_t Length() const;
    /// Returns how many samples it has filled in: none at the end, or behind damaged data.
    std::size_t Read(std::span<std::int16_t> samples);
    void Rewind();

private:
    struct Decoder;
    std::unique_ptr<Decoder> decoder;
};

} // namespace Quarrow::Runtime
