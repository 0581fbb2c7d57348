/*
 * Decodes Ogg Vorbis from bytes in memory, with callbacks that let the vorbisfile library read
 * them like a file. The constructor refuses any format but that of AudioClip, so Read needs no
 * conversion. Read and Rewind move the same position, so each stream needs an OggFile of its own.
 */
#include "runtime/audio/OggFile.h"

#include "base/Exception.h"
#include "runtime/audio/AudioClip.h"

#include <vorbis/vorbisfile.h>

#include <bit>
#include <cstring>

namespace Quarrow::Runtime {

// The library keeps a pointer to this as the owner for its callbacks, so it must not move in
// memory while the file is open.
struct OggFile::Decoder {
    std::string bytes;
    std::size_t position = 0;
    OggVorbis_File file{};

    // Works like fread and returns items, not bytes; 0 means the end. With 10 bytes left, a
    // request for 4096 items of size 1 gets 10.
    static std::size_t Read(void* target, std::size_t size, std::size_t count, void* owner) {
        Decoder& own = *static_cast<Decoder*>(owner);
        const std::size_t length = std::min(size * count, own.bytes.size() - own.position);
        std::memcpy(target, own.bytes.data() + own.position, length);
        own.position += length;
        return length / size;
    }

    static int Seek(void* owner, ogg_int64_t offset, int whence) {
        Decoder& own = *static_cast<Decoder*>(owner);
        const auto size = std::int64_t(own.bytes.size());
        const std::int64_t place = offset
                                   + (whence == SEEK_CUR   ? std::int64_t(own.position)
                                      : whence == SEEK_END ? size
                                                           : 0);
        // A place outside the bytes is refused and the position kept, so that the subtraction in
        // Read can't go below zero. The very end is allowed.
        if (place < 0 || place > size)
            return -1;
        own.position = std::size_t(place);
        return 0;
    }

    static long Tell(void* owner) { return long(static_cast<Decoder*>(owner)->position); }
};

OggFile::OggFile(std::string bytes) : decoder(std::make_unique<Decoder>(std::move(bytes))) {
    // The null stands for closing: there is nothing to close, as the bytes go with the decoder.
    const ov_callbacks callbacks{Decoder::Read, Decoder::Seek, nullptr, Decoder::Tell};
    if (ov_open_callbacks(decoder.get(), &decoder->file, nullptr, 0, callbacks) != 0)
        throw Exception("This is no Ogg Vorbis");
    const vorbis_info* const format = ov_info(&decoder->file, -1);
    if (format->rate != AudioClip::rate || format->channels != AudioClip::channels) {
        // A constructor that throws gets no call of its destructor, so the library's memory is
        // freed here. After a failed opening there is nothing to clear.
        ov_clear(&decoder->file);
        throw Exception("Music must be in stereo, with 44100 samples a second");
    }
}

OggFile::~OggFile() {
    ov_clear(&decoder->file);
}

std::int64_t OggFile::Length() const {
    return ov_pcm_total(&decoder->file, -1);
}

std::size_t OggFile::Read(std::span<std::int16_t> samples) {
    constexpr int isBigEndian = std::endian::native == std::endian::big, wordSize = 2, isSigned = 1;
    std::size_t filled = 0;
    // One call of ov_read often gives less than was asked for, so this goes on until the samples
    // are full or the data ends.
    while (filled < samples.size()) {
        const auto rest = std::as_writable_bytes(samples.subspan(filled));
        const long bytes = ov_read(&decoder->file, reinterpret_cast<char*>(rest.data()), int(rest.size()), isBigEndian,
                                   wordSize, isSigned, nullptr);
        // A gap in the data is only reported; the next call decodes what follows it.
        if (bytes == OV_HOLE)
            continue;
        // Zero is the end, and other negative values are errors; both leave the count of what was
        // filled before.
        if (bytes <= 0)
            break;
        filled += std::size_t(bytes) / sizeof(std::int16_t);
    }
    return filled;
}

void OggFile::Rewind() {
    ov_pcm_seek(&decoder->file, 0);
}

} // namespace Quarrow::Runtime
