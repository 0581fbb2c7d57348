/*
 * Decodes the pictures of a video and converts them to RGBA, smaller if there is no use for their
 * full width. Next only goes forward: it jumps if a key packet lies between the place it has
 * reached and the time asked for, and then decodes and drops frames until one isn't over yet. Only
 * that one is converted. To go back, Rewind must come first. Pixels that are handed back through
 * Recycle serve later pictures.
 */
#include "runtime/video/codecs/Tracks.h"

extern "C" {
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <limits>

namespace Quarrow::Runtime {

namespace {

/// Converts frames to RGBA.
class Painter {
public:
    DecodedPicture Paint(const AVFrame& frame, float usefulWidth) {
        int halvings = 0;
        // For a frame of 1920 x 1080 and a useful width of 500, one halving gives 960. A second
        // would give 480, which is too narrow, so the picture becomes 960 x 540. The height never
        // falls to 0.
        while (float(frame.width >> (halvings + 1)) >= usefulWidth && frame.height >> (halvings + 1) > 0)
            ++halvings;
        DecodedPicture picture{.width = frame.width >> halvings, .height = frame.height >> halvings};
        Prepare(frame, picture);
        std::uint8_t* const planes[4]{canvas.data()};
        const int strides[4]{stride};
        sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, planes, strides);

        if (!spare.empty()) {
            picture.pixels = std::move(spare.back());
            spare.pop_back();
        }
        const int rowBytes = picture.width * channels;
        picture.pixels.resize(std::size_t(rowBytes * picture.height));
        // The scaler writes the top row first and pads its rows. The copy turns the rows upside
        // down and packs them tightly.
        for (int row = 0; row < picture.height; ++row)
            std::copy_n(canvas.data() + (picture.height - 1 - row) * stride, rowBytes,
                        picture.pixels.data() + row * rowBytes);
        return picture;
    }

    void Recycle(std::vector<std::uint8_t> pixels) { spare.push_back(std::move(pixels)); }

private:
    static constexpr int channels = 4, align = 64;

    struct Freer {
        void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
    };

    void Prepare(const AVFrame& frame, const DecodedPicture& picture) {
        // This call takes over the old scaler, and returns it if it still fits or frees it for a
        // new one. So the pointer has to be released first.
        scaler.reset(sws_getCachedContext(scaler.release(), frame.width, frame.height, AVPixelFormat(frame.format),
                                          picture.width, picture.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr,
                                          nullptr, nullptr));
        if (!scaler)
            throw Exception("The video's pixels have an unknown format");
        constexpr int one = 1 << 16, hdHeight = 720;
        // A file that doesn't name its colours is taken for BT.709 from 720 rows up. Below that,
        // FFmpeg's default applies.
        const bool isHd = frame.colorspace == AVCOL_SPC_UNSPECIFIED && frame.height >= hdHeight;
        const int* const colors = sws_getCoefficients(isHd ? int(AVCOL_SPC_BT709) : int(frame.colorspace));
        sws_setColorspaceDetails(scaler.get(), colors, frame.color_range == AVCOL_RANGE_JPEG, colors, 1, 0, one, one);

        // The scaler writes whole blocks, and so beyond the end of a row.
        stride = (picture.width * channels / align + 2) * align;
        // A row of 480 pixels takes 1920 bytes, and its stride is (30 + 2) * 64 = 2048.
        canvas.resize(std::size_t(stride * picture.height));
    }

    std::unique_ptr<SwsContext, Freer> scaler;
    std::vector<std::uint8_t> canvas;
    int stride = 0;
    std::vector<std::vector<std::uint8_t>> spare;
};

/// Always holds one frame back, because a picture ends when the next one begins.
class DecodedPictures final : public PictureTrack {
public:
    explicit DecodedPictures(std::unique_ptr<PacketReader> packets) : frames(std::move(packets)) {}

    std::optional<DecodedPicture> Next(double fromMs) override {
        // Jumping only pays if it skips something. Without a key packet in between, it would lead
        // back to frames that are already decoded.
        if (frames.Packets().CanJumpBetween(reachedMs, fromMs))
            JumpTo(fromMs);
        // With frames at 0, 40 and 80 ms, Next(50) first takes the one at 0, which ends at 40 and
        // is dropped. It then returns the one from 40 to 80 and holds the one at 80 for the next
        // call.
        while (FramePointer frame = held ? std::move(held) : frames.Read(isAbandoned)) {
            held = frames.Read(isAbandoned);
            const double beginMs = reachedMs;
            // A frame whose time is missing or runs backwards can't make the time go back. The
            // last frame has no successor, and so lasts forever.
            reachedMs = held ? std::max(beginMs, frames.TimeOf(*held)) : std::numeric_limits<double>::infinity();
            if (reachedMs > fromMs)
                return Paint(*frame, beginMs);
        }
        // Coming to the end is normal once there has been a picture, even before a rewind. An
        // abandoned call proves nothing about the file.
        if (!hasPainted && !isAbandoned)
            throw Exception("None of the video's pictures can be decoded");
        return std::nullopt;
    }

    void Rewind() override { JumpTo(0); }
    void Recycle(DecodedPicture picture) override { painter.Recycle(std::move(picture.pixels)); }

private:
    void JumpTo(double ms) {
        frames.JumpTo(ms);
        // The held frame belongs to the old place. If the time reached were kept as well, the
        // maximum in Next would hold back all times after a rewind.
        held.reset();
        reachedMs = 0;
    }

    DecodedPicture Paint(const AVFrame& frame, double beginMs) {
        // The useful width is read anew for each picture, so the size can change from one to the
        // next.
        DecodedPicture picture = painter.Paint(frame, usefulWidth);
        picture.beginMs = beginMs;
        picture.endMs = reachedMs;
        hasPainted = true;
        return picture;
    }

    FrameReader frames;
    Painter painter;
    FramePointer held;
    double reachedMs = 0; // when the held frame begins; the first one after a jump counts from the start
    bool hasPainted = false;
};

} // namespace

std::unique_ptr<PictureTrack> MakePictureTrack(std::unique_ptr<PacketReader> packets) {
    return std::make_unique<DecodedPictures>(std::move(packets));
}

} // namespace Quarrow::Runtime
