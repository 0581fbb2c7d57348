/*
 * Encodes pictures and sound with FFmpeg's libraries and interleaves them in one file. AddPicture
 * and AddSound fill the frame of their track, Encode sends it to the encoder, and WritePackets
 * moves what comes out into the file, with its times converted. Encoders may hold frames back, so
 * Finish has to be called last: it drains both, completes the file and gives it its real name.
 * Until then the output goes to a file with .part at its end.
 */
#include "films/MovieFile.h"

#include "base/Exception.h"
#include "runtime/audio/AudioClip.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace Quarrow::Films {

using namespace Runtime;

namespace {

void Check(int result, const std::string& what) {
    if (result >= 0)
        return;
    char reason[AV_ERROR_MAX_STRING_SIZE]{};
    av_strerror(result, reason, sizeof(reason));
    throw Exception("Can't " + what + ": " + reason);
}

template <auto free>
struct Free {
    // FFmpeg's functions take the address of the pointer and set it to null, here the parameter's
    // own copy.
    void operator()(auto* object) const { free(&object); }
};

struct CloseFile {
    // Also works after Finish has closed the file, since avio_closep leaves null in pb and accepts
    // it. Freeing the context frees its streams too, which is why Track holds a plain pointer to
    // its own.
    void operator()(AVFormatContext* file) const {
        avio_closep(&file->pb);
        avformat_free_context(file);
    }
};

using OutputFile = std::unique_ptr<AVFormatContext, CloseFile>;

OutputFile CreateFile(const std::filesystem::path& name) {
    AVFormatContext* file = nullptr;
    // The format is named outright, because the ending .part tells FFmpeg nothing.
    Check(avformat_alloc_output_context2(&file, nullptr, "mp4", name.c_str()), "make an MP4 file");
    file->flags |= AVFMT_FLAG_BITEXACT;
    Check(av_opt_set(file->priv_data, "movflags", "faststart", 0), "put the file's index first");
    return OutputFile(file);
}

/// One stream of a file, and the frame that its encoder gets next.
struct Track {
    Track(AVFormatContext& file, const std::string& codec) : stream(avformat_new_stream(&file, nullptr)) {
        const AVCodec* found = avcodec_find_encoder_by_name(codec.c_str());
        if (!found)
            throw Exception("The encoder " + codec + " is missing");
        encoder.reset(avcodec_alloc_context3(found));
        encoder->thread_count = 4; // a fixed number, because the result depends on it
        // MP4 keeps the codec's parameters in the file's header, so the encoder has to hand them
        // over apart from the packets.
        encoder->flags = AV_CODEC_FLAG_GLOBAL_HEADER | AV_CODEC_FLAG_BITEXACT | AV_CODEC_FLAG_CLOSED_GOP;
        frame->pts = 0;
    }

    // Needs the encoder's settings and the frame's format and size beforehand, as the buffers are
    // made from them. The parameters are copied after the opening, which fills in the global
    // header.
    void Open() {
        Check(avcodec_open2(encoder.get(), nullptr, nullptr), "open an encoder");
        Check(avcodec_parameters_from_context(stream->codecpar, encoder.get()), "describe a stream");
        stream->time_base = encoder->time_base;
        Check(av_frame_get_buffer(frame.get(), 0), "make a frame");
    }

    // The pts is where the next frame goes, and so the length so far: after 90 pictures at 30 a
    // second, 3 seconds.
    double Seconds() const { return double(frame->pts) * av_q2d(encoder->time_base); }
    int Bitrate() const { return int(8 * double(bytes) / Seconds()); }

    AVStream* const stream;
    std::unique_ptr<AVCodecContext, Free<avcodec_free_context>> encoder;
    const std::unique_ptr<AVFrame, Free<av_frame_free>> frame{av_frame_alloc()};
    std::int64_t bytes = 0;
};

} // namespace

struct MovieFile::Parts {
    Parts(std::filesystem::path name, Vector2 size, int framesPerSecond) : name(std::move(name)) {
        av_log_set_level(AV_LOG_ERROR);
        OpenPictures(int(size.x), int(size.y), framesPerSecond);
        OpenSound();
        // Both streams have to be complete before the header, which describes them.
        Check(avio_open(&file->pb, file->url, AVIO_FLAG_WRITE), "open " + std::string(file->url));
        Check(avformat_write_header(file.get(), nullptr), "begin the file");
    }

    void OpenPictures(int width, int height, int framesPerSecond) {
        AVCodecContext& encoder = *pictures.encoder;
        encoder.width = pictures.frame->width = width;
        encoder.height = pictures.frame->height = height;
        encoder.pix_fmt = AV_PIX_FMT_YUV420P;
        pictures.frame->format = encoder.pix_fmt;
        encoder.time_base = {1, framesPerSecond};
        encoder.gop_size = 10 * framesPerSecond;
        encoder.color_range = AVCOL_RANGE_MPEG;
        encoder.colorspace = AVCOL_SPC_SMPTE170M; // which players expect in a small picture
        // A slow network has to bring the film within a cup's lobby, and encoding may take its time.
        for (const auto& [option, value] : {std::pair("tune", "animation"), {"preset", "veryslow"}, {"crf", "30"}})
            Check(av_opt_set(encoder.priv_data, option, value, 0), "set up the encoder");
        pictures.Open();
        converter.reset(sws_getContext(width, height, AV_PIX_FMT_RGBA, width, height, encoder.pix_fmt,
                                       SWS_BICUBIC | SWS_ACCURATE_RND | SWS_BITEXACT, nullptr, nullptr, nullptr));
    }

    void OpenSound() {
        AVCodecContext& encoder = *sound.encoder;
        encoder.sample_rate = AudioClip::rate;
        encoder.time_base = {1, AudioClip::rate};
        encoder.sample_fmt = AV_SAMPLE_FMT_FLTP;
        encoder.bit_rate = 64'000;
        av_channel_layout_default(&encoder.ch_layout, AudioClip::channels);
        sound.frame->format = encoder.sample_fmt;
        sound.frame->nb_samples = samplesPerFrame;
        av_channel_layout_copy(&sound.frame->ch_layout, &encoder.ch_layout);
        sound.Open();
    }

    /// Passes on the track's frame, which lasts so many units of the track's time.
    void Encode(Track& track, int duration) {
        Check(avcodec_send_frame(track.encoder.get(), track.frame.get()), "encode");
        track.frame->pts += duration;
        WritePackets(track);
        // The encoder may still refer to the frame's buffers. If so, this gives the frame new
        // ones, so that the next picture or samples don't overwrite what is being encoded.
        Check(av_frame_make_writable(track.frame.get()), "make a frame");
    }

    void WritePackets(Track& track) {
        // One frame can yield no packet or several. The loop ends when the encoder wants more
        // input or is drained.
        while (avcodec_receive_packet(track.encoder.get(), packet.get()) == 0) {
            track.bytes += packet->size;
            packet->stream_index = track.stream->index;
            packet->duration = std::max<std::int64_t>(packet->duration, 1); // that of a picture isn't told
            // Writing the header may have changed the stream's time base, so it can differ from
            // the encoder's.
            av_packet_rescale_ts(packet.get(), track.encoder->time_base, track.stream->time_base);
            Check(av_interleaved_write_frame(file.get(), packet.get()), "write to the file");
        }
    }

    static constexpr int samplesPerFrame = 1024; // what the encoder takes at a time

    const std::filesystem::path name;
    // Stands before the tracks, which make their streams in it, and so is destroyed after them.
    const OutputFile file = CreateFile(name.string() + ".part");
    Track pictures{*file, "libx264"}, sound{*file, "aac"};
    std::unique_ptr<SwsContext, decltype(&sws_freeContext)> converter{nullptr, sws_freeContext};
    const std::unique_ptr<AVPacket, Free<av_packet_free>> packet{av_packet_alloc()};
    int waitingSamples = 0; // in the sound's frame, on each channel
};

MovieFile::MovieFile(std::filesystem::path file, Vector2 size, int framesPerSecond)
    : parts(std::make_unique<Parts>(std::move(file), size, framesPerSecond)) {}

MovieFile::~MovieFile() = default;

void MovieFile::AddPicture(const Bitmap& picture) {
    const AVFrame& frame = *parts->pictures.frame;
    const int rowBytes = picture.width * Bitmap::channels;
    // The bitmap's rows run from the bottom up, the frame's from the top down. Starting at the
    // last row with a negative step turns the picture over without a copy: of 310 rows, 309 comes
    // first and 0 last.
    const std::uint8_t* const top = picture.Pixel(0, picture.height - 1);
    const int fromRowToRow = -rowBytes;
    sws_scale(parts->converter.get(), &top, &fromRowToRow, 0, picture.height, frame.data, frame.linesize);
    parts->Encode(parts->pictures, 1);
}

void MovieFile::AddSound(std::span<const float> samples) {
    int& waiting = parts->waitingSamples;
    // The encoder wants each channel in a plane of its own. What doesn't fill a frame stays for
    // the next call: 1470 samples on each channel send one frame of 1024 and leave 446.
    for (std::size_t i = 0; i < samples.size(); i += AudioClip::channels) {
        for (int channel = 0; channel < AudioClip::channels; ++channel)
            reinterpret_cast<float*>(parts->sound.frame->data[channel])[waiting] = samples[i + std::size_t(channel)];
        if (++waiting == Parts::samplesPerFrame)
            parts->Encode(parts->sound, std::exchange(waiting, 0));
    }
}

void MovieFile::Finish() {
    parts->sound.frame->nb_samples = parts->waitingSamples;
    if (parts->waitingSamples > 0)
        parts->Encode(parts->sound, parts->waitingSamples);
    for (Track* track : {&parts->pictures, &parts->sound}) {
        Check(avcodec_send_frame(track->encoder.get(), nullptr), "finish encoding");
        parts->WritePackets(*track);
    }
    Check(av_write_trailer(parts->file.get()), "finish the file");
    Check(avio_closep(&parts->file->pb), "write the file");
    std::filesystem::rename(parts->file->url, parts->name);
}

double MovieFile::Seconds() const {
    return parts->pictures.Seconds();
}

int MovieFile::VideoBitrate() const {
    return parts->pictures.Bitrate();
}

int MovieFile::AudioBitrate() const {
    return parts->sound.Bitrate();
}

} // namespace Quarrow::Films
