// Where the pictures of a video come from. The game uses VideoPlayer.
#pragma once

#include "runtime/core/Color.h"
#include "runtime/core/Math.h"
#include "runtime/core/Service.h"

#include <functional>
#include <memory>
#include <string>

namespace Quarrow::Runtime {

class DrawList;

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
    /// The picture reaches from the origin to its size; what is drawn beyond that is cut off.
    virtual void Draw(DrawList& list, const Matrix4& toWorld, Color tint) const = 0;
};

class VideoDecoder : public Service<VideoDecoder> {
public:
    static constexpr double stillLengthMs = 30'000;

    VideoDecoder();

    /// Gives null for what it can't open. "cartoon:<name>" opens a Cartoon that comes with the game. Nothing is fetched
    /// or decoded yet: every web address and absolute path opens as the same silent still picture.
    std::function<std::unique_ptr<VideoStream>(const std::string& url)> open;
};

} // namespace Quarrow::Runtime
