/*
 * Reads stored video files, changes the sound rate in one, and swaps the decoder's opener for
 * stills.
 */
#include "tests/support/Videos.h"

#include "runtime/device/Files.h"
#include "runtime/device/Url.h"

#include <cstring>

namespace Quarrow::Testing {

namespace {

std::string VideoFile(const std::string& name) {
    return Runtime::ReadFile(SOURCE_FOLDER "/tests/support/videos/" + name).value();
}

} // namespace

std::string NumbersVideo(std::string_view format) {
    return VideoFile("numbers." + std::string(format));
}

std::string VideoWithSoundRate(std::uint32_t rate) {
    std::string file = VideoFile("vorbis.webm");
    // In a Vorbis header, 7 bytes of marker, 4 of version and 1 of channel count precede the rate,
    // hence 12.
    std::memcpy(&file.at(file.find("\x01vorbis") + 12), &rate, sizeof(rate));
    return file;
}

void OpenWebVideosAsStills() {
    auto& open = Runtime::VideoDecoder::Current().open;
    // The earlier opener is copied before the assignment replaces it, or other addresses would
    // call this lambda forever.
    open = [before = open](const std::string& url) {
        return Runtime::IsWebUrl(url) ? std::make_unique<StillVideo>() : before(url);
    };
}

} // namespace Quarrow::Testing
