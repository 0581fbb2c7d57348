/*
 * Turns the packets of one stream into decoded frames. Read first asks the decoder for a frame and
 * has Feed pass on one more packet only when the decoder has none to give. After the last packet
 * it keeps asking until the decoder is empty. JumpTo moves the packets and clears the decoder in
 * one step, so frames from the old place can't follow the jump.
 */
#include "runtime/video/codecs/FrameReader.h"

#include <algorithm>

namespace Quarrow::Runtime {

namespace {

constexpr AVCodecID allowed[] = {AV_CODEC_ID_H264, AV_CODEC_ID_VP8,  AV_CODEC_ID_VP9,
                                 AV_CODEC_ID_AAC,  AV_CODEC_ID_OPUS, AV_CODEC_ID_VORBIS};

const AVCodec* DecoderOf(const AVCodecParameters& parameters) {
    const AVCodec* const decoder =
        std::ranges::count(allowed, parameters.codec_id) ? avcodec_find_decoder(parameters.codec_id) : nullptr;
    if (!decoder)
        throw Exception(std::string("There is no decoder for ") + avcodec_get_name(parameters.codec_id));
    return decoder;
}

} // namespace

FrameReader::FrameReader(std::unique_ptr<PacketReader> reader) : packets(std::move(reader)) {
    const AVCodecParameters& parameters = *packets->Stream()->codecpar;
    const AVCodec* const decoder = DecoderOf(parameters);
    codec.reset(avcodec_alloc_context3(decoder));
    codec->max_pixels = mostPixels;
    codec->thread_count = 1;
    codec->pkt_timebase = packets->Stream()->time_base;
    if (avcodec_parameters_to_context(codec.get(), &parameters) < 0 || avcodec_open2(codec.get(), decoder, nullptr) < 0)
        throw Exception(std::string("The file's ") + decoder->name + " stream can't be decoded");
}

FramePointer FrameReader::Read(const std::atomic<bool>& isAbandoned) {
    FramePointer frame(av_frame_alloc());
    while (!isAbandoned) {
        const int result = avcodec_receive_frame(codec.get(), frame.get());
        if (result == 0)
            return frame;
        // Without a frame to give, the decoder is done only if it has also been told that no
        // packet will follow. Other errors just lead to another round, which leaves a damaged
        // frame out.
        if (result == AVERROR_EOF || (result == AVERROR(EAGAIN) && isFed))
            break;
        if (result == AVERROR(EAGAIN))
            Feed();
    }
    return nullptr;
}

void FrameReader::Feed() {
    isFed = !packets->Read(*packet);
    // A null packet tells the decoder that the stream is over, so it gives out the frames it still
    // holds back.
    avcodec_send_packet(codec.get(), isFed ? nullptr : packet.get());
}

void FrameReader::JumpTo(double ms) {
    packets->JumpTo(ms);
    avcodec_flush_buffers(codec.get());
    // Once flushed, a decoder that had come to its end takes packets again.
    isFed = false;
}

double FrameReader::TimeOf(const AVFrame& frame) const {
    return frame.best_effort_timestamp == AV_NOPTS_VALUE ? 0 : packets->ToMs(frame.best_effort_timestamp);
}

} // namespace Quarrow::Runtime
