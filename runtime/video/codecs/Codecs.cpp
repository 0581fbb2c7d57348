#include "runtime/video/codecs/Codecs.h"

#include "runtime/video/codecs/Tracks.h"

namespace Quarrow::Runtime {

namespace {

constexpr int longestSide = 4096;
constexpr std::size_t largestBlock = 64 << 20; // in bytes; a few numbers in a file can ask for any amount of memory

void TakeSize(PacketReader& packets, VideoFile& opened) {
    const AVCodecParameters& picture = *packets.Stream()->codecpar;
    if (std::min(picture.width, picture.height) < 1 || std::max(picture.width, picture.height) > longestSide
        || picture.width * picture.height > FrameReader::mostPixels)
        throw Exception("The video can't be " + std::to_string(picture.width) + " x " + std::to_string(picture.height));
    const double pixelShape = av_q2d(picture.sample_aspect_ratio); // the width of a pixel for a height of 1
    opened.width = float(picture.width * (pixelShape > 0.1 && pixelShape < 10 ? pixelShape : 1));
    opened.height = float(picture.height);
}

} // namespace

void OpenVideoFile(std::shared_ptr<const std::string> bytes, VideoFile& opened) {
    av_log_set_level(AV_LOG_QUIET);
    av_max_alloc(largestBlock);
    auto pictures = std::make_unique<PacketReader>(bytes, AVMEDIA_TYPE_VIDEO);
    if (!pictures->Stream())
        throw Exception("The file has no pictures");
    TakeSize(*pictures, opened);
    opened.lengthMs = pictures->LengthMs();
    opened.pictures = MakePictureTrack(std::move(pictures));

    try {
        auto sound = std::make_unique<PacketReader>(std::move(bytes), AVMEDIA_TYPE_AUDIO);
        if (!sound->Stream())
            return;
        const double lengthMs = sound->LengthMs();
        opened.sound = MakeSoundTrack(std::move(sound));
        opened.lengthMs = std::max(opened.lengthMs, lengthMs);
    } catch (const Exception&) {
        // Without its sound, the video is still worth seeing.
    }
}

} // namespace Quarrow::Runtime
