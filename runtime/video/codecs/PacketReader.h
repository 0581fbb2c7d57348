// Reads the packets of one stream from a file in memory.
#pragma once

#include "base/Exception.h"

extern "C" {
#include <libavformat/avformat.h>
}

#include <memory>
#include <string>
#include <vector>

namespace Quarrow::Runtime {

class PacketReader {
public:
    // Files beyond these bounds are refused, because they could take any amount of memory or time.
    static constexpr int mostStreams = 8, mostPackets = 1 << 20;
    static constexpr double longestMs = 24 * 3'600'000.0;

    /// Reads through the whole file once. Throws if it is no MP4 or WebM file.
    PacketReader(std::shared_ptr<const std::string> file, AVMediaType kind);

    /// Null if the file has no stream of this kind. Then nothing else may be called.
    AVStream* Stream() const { return stream; }
    /// Where the last packet of the file ends, whatever its header says.
    double LengthMs() const { return lengthMs; }

    /// False at the end.
    bool Read(AVPacket& packet);
    /// The next packet is the last one at or before this time that can be decoded without others.
    void JumpTo(double ms);
    /// Whether such a packet lies after the first time, and not after the second.
    bool CanJumpBetween(double firstMs, double secondMs) const;

    double ToMs(std::int64_t time) const { return 1000.0 * double(time) * av_q2d(stream->time_base); }

private:
    struct Closer {
        void operator()(AVIOContext* input) const;
        void operator()(AVFormatContext* format) const { avformat_close_input(&format); }
    };

    static int OnRead(void* reader, std::uint8_t* buffer, int size);
    static std::int64_t OnSeek(void* reader, std::int64_t offset, int whence);

    void Open();
    void Survey();

    const std::shared_ptr<const std::string> file;
    std::size_t position = 0;
    std::unique_ptr<AVIOContext, Closer> input;
    std::unique_ptr<AVFormatContext, Closer> format;
    AVStream* stream = nullptr;
    double lengthMs = 0;
    std::vector<double> keyTimes; // in ascending order
};

} // namespace Quarrow::Runtime
