// Where the pictures of a video come from. The game uses VideoPlayer.
#pragma once

#include "runtime/core/Service.h"
#include "runtime/drawing/Texture.h"

#include <functional>
#include <memory>
#include <string>

namespace Quarrow::Runtime {

enum class VideoError { None, LoadFailed, DecodeFailed };

/// One opened video. Its player keeps the time, and it follows.
class VideoStream {
public:
    struct Status {
        /// It can show the position that it was last told.
        bool ready = false;
        VideoError error = VideoError::None;
        double lengthMs = 0; // once it is ready
    };

    virtual ~VideoStream() = default;

    /// Once a frame.
    virtual Status Follow(double positionMs, bool playing, bool muted) = 0;
    virtual Vector2 PictureSize() const = 0;
    /// For a place where the whole picture is about this many pixels wide.
    virtual TextureRegion Picture(float width) const = 0;
};

class VideoDecoder : public Service<VideoDecoder> {
public:
    static constexpr double stillLengthMs = 30'000;

    VideoDecoder();

    /// Gives null for what it can't open. Nothing is fetched or decoded yet: every web address and absolute path opens
    /// as the same silent still picture.
    std::function<std::unique_ptr<VideoStream>(const std::string& url)> open;
};

} // namespace Quarrow::Runtime
