// Videos for tests.
#pragma once

#include "runtime/video/VideoDecoder.h"

namespace Quarrow::Testing {

/// A video file of 2 seconds with 15 pictures a second, in the format "mp4" or "webm". Each picture, of 80 x 48 pixels,
/// tells its number in five blocks along its lower half: they are the bits from the lowest on, and those that are set
/// are white. Above them it is red, and black below that. The tone of the first second has 440 Hz, and that of the next
/// 1320 Hz.
std::string NumbersVideo(std::string_view format);

/// A video file of 4 KB, whose sound claims to have so many samples a second. It has 8000 of them.
std::string VideoWithSoundRate(std::uint32_t rate);

/// A video that is always ready and shows nothing.
struct StillVideo : Runtime::VideoStream {
    Status Follow(const Cue&) override { return {.ready = true, .lengthMs = 30'000}; }
    Runtime::Vector2 PictureSize() const override { return {16, 9}; }
    void Draw(Runtime::DrawList&, const Runtime::Matrix4&, Runtime::Color) const override {}
};

/// From now on, every web address opens as a StillVideo.
void OpenWebVideosAsStills();

} // namespace Quarrow::Testing
