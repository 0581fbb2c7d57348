#include "runtime/audio/AudioClip.h"
#include "runtime/video/codecs/Tracks.h"

extern "C" {
#include <libswresample/swresample.h>
}

#include <cmath>
#include <utility>

namespace Quarrow::Runtime {

namespace {

constexpr double samplesPerMs = AudioClip::rate / 1000.0;

/// Converts frames to the format of AudioClip.
class Tuner {
public:
    /// Null if the frame can't be converted.
    FramePointer Convert(const AVFrame& frame) {
        // Beyond these, the sound of a small file could fill the memory, or take minutes to convert.
        constexpr int leastRate = 4000, mostRate = 192'000;
        if (frame.sample_rate < leastRate || frame.sample_rate > mostRate)
            return nullptr;
        FramePointer converted(av_frame_alloc());
        converted->format = AV_SAMPLE_FMT_S16;
        converted->sample_rate = AudioClip::rate;
        av_channel_layout_default(&converted->ch_layout, AudioClip::channels);
        if (swr_convert_frame(converter.get(), converted.get(), &frame) == 0)
            return converted;
        Reset(); // the format of the frames has changed
        return swr_convert_frame(converter.get(), converted.get(), &frame) == 0 ? std::move(converted) : nullptr;
    }

    void Reset() { swr_close(converter.get()); }

private:
    struct Freer {
        void operator()(SwrContext* converter) const { swr_free(&converter); }
    };

    std::unique_ptr<SwrContext, Freer> converter{swr_alloc()};
};

/// Joins the samples of frames to longer pieces without gaps.
class DecodedSounds final : public SoundTrack {
public:
    explicit DecodedSounds(std::unique_ptr<PacketReader> packets) : frames(std::move(packets)) {}

    std::optional<DecodedSound> Next(double fromMs) override {
        // What comes first after a jump is distorted.
        constexpr double runUpMs = 100;
        if (frames.Packets().CanJumpBetween(reachedMs + runUpMs, fromMs - runUpMs))
            JumpTo(fromMs - runUpMs);
        while (std::optional<DecodedSound> piece = NextPiece())
            if (piece->endMs > fromMs)
                return piece;
        return std::nullopt;
    }

    void Rewind() override { JumpTo(0); }

private:
    static constexpr double pieceMs = 100;

    void JumpTo(double ms) {
        frames.JumpTo(ms);
        tuner.Reset();
        rest.reset();
        reachedMs = 0;
        hasJumped = true;
    }

    std::optional<DecodedSound> NextPiece() {
        std::optional<DecodedSound> piece = rest ? std::exchange(rest, std::nullopt) : NextFrame();
        while (piece && piece->endMs - piece->beginMs < pieceMs && (rest = NextFrame())
               && rest->beginMs == piece->endMs) {
            piece->samples.insert(piece->samples.end(), rest->samples.begin(), rest->samples.end());
            piece->endMs = rest->endMs;
            rest.reset();
        }
        return piece;
    }

    std::optional<DecodedSound> NextFrame() {
        while (const FramePointer frame = frames.Read(isAbandoned)) {
            const FramePointer converted = tuner.Convert(*frame);
            if (!converted || converted->nb_samples == 0)
                continue;
            // The times in a file are rounded, so that most gaps between frames are none.
            constexpr double realGapMs = 25;
            const double toldMs = frames.TimeOf(*frame);
            const bool followsOn = !std::exchange(hasJumped, false) && std::abs(toldMs - reachedMs) < realGapMs;
            const double beginMs = followsOn ? reachedMs : toldMs;
            reachedMs = beginMs + converted->nb_samples / samplesPerMs;
            const auto* const samples = reinterpret_cast<const std::int16_t*>(converted->data[0]);
            return DecodedSound{beginMs, reachedMs, {samples, samples + converted->nb_samples * AudioClip::channels}};
        }
        return std::nullopt;
    }

    FrameReader frames;
    Tuner tuner;
    std::optional<DecodedSound> rest; // of what has been decoded
    double reachedMs = 0;
    bool hasJumped = true;
};

} // namespace

std::unique_ptr<SoundTrack> MakeSoundTrack(std::unique_ptr<PacketReader> packets) {
    return std::make_unique<DecodedSounds>(std::move(packets));
}

} // namespace Quarrow::Runtime
