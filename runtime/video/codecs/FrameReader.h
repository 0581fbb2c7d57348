// Decodes the frames of one stream of a file in memory.
#pragma once

#include "runtime/video/codecs/PacketReader.h"

extern "C" {
#include <libavcodec/avcodec.h>
}

#include <atomic>

namespace Quarrow::Runtime {

struct FrameFreer {
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
};
using FramePointer = std::unique_ptr<AVFrame, FrameFreer>;

class FrameReader {
public:
    /// Those of full HD, in any shape.
    static constexpr int mostPixels = 1920 * 1088;

    /// Throws if there is no decoder for the stream.
    explicit FrameReader(std::unique_ptr<PacketReader> reader);

    const PacketReader& Packets() const { return *packets; }

    /// None at the end, and when `isAbandoned` is set. Damaged frames are left out.
    FramePointer Read(const std::atomic<bool>& isAbandoned);
    /// Goes on at the last frame at or before this time that can be decoded without others.
    void JumpTo(double ms);
    /// When the frame begins.
    double TimeOf(const AVFrame& frame) const;

private:
    struct Freer {
        void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
        void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    };

    void Feed();

    std::unique_ptr<PacketReader> packets;
    std::unique_ptr<AVCodecContext, Freer> codec;
    std::unique_ptr<AVPacket, Freer> packet{av_packet_alloc()};
    bool isFed = false; // with the last packet
};

} // namespace Quarrow::Runtime
