// What the game and its video decoders know of each other. The decoders are a library of their own, because the many
// libraries behind them take long to load: the game loads it for its first video file.
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

/// One track of a video file, decoded piece by piece. Only one thread at a time may use it.
template <class T>
class Track {
public:
    using Piece = T;

    virtual ~Track() = default;

    /// The next piece that isn't over at this time; the last piece of a track of pictures is never over. None at the
    /// end. Throws if the track can't be decoded.
    virtual std::optional<Piece> Next(double fromMs) = 0;
    /// Goes back to the beginning.
    virtual void Rewind() = 0;
    /// Takes back a piece that has been of use, so that a later one can have its memory.
    virtual void Recycle(Piece) {}

    /// Any thread may set this, to end a call of Next early.
    std::atomic<bool> isAbandoned = false;
};

struct DecodedPicture {
    double beginMs = 0, endMs = 0;
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels{}; // RGBA, the lowest row first
};

class PictureTrack : public Track<DecodedPicture> {
public:
    /// How many pixels across there is a use for. Pictures are halved for as long as they stay at least as wide. Any
    /// thread may set this.
    std::atomic<float> usefulWidth = 1e6f;
};

struct DecodedSound {
    double beginMs = 0, endMs = 0;
    std::vector<std::int16_t> samples{}; // in the format of AudioClip
};

using SoundTrack = Track<DecodedSound>;

struct VideoFile {
    double lengthMs = 0;
    float width = 0, height = 0; // as the picture is meant to be shown
    std::unique_ptr<PictureTrack> pictures;
    std::unique_ptr<SoundTrack> sound; // null if there is none that can be decoded
};

/// The library's one function. It reads an MP4 or WebM file with H.264, VP8 or VP9 and AAC, Opus or Vorbis. Throws for
/// any other.
extern "C" void OpenVideoFile(std::shared_ptr<const std::string> bytes, VideoFile& opened);

} // namespace Quarrow::Runtime
