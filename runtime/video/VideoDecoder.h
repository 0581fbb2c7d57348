// Opens videos and draws their pictures. The game uses VideoPlayer instead.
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

/// An open video. The player keeps the time, and the stream follows it.
class VideoStream {
public:
    /// What the player does now.
    struct Cue {
        double positionMs = 0;
        bool isPlaying = false, isMuted = false, loops = false;
    };
    struct Status {
        /// Whether the stream can show the position that it was told last.
        bool ready = false;
        VideoError error = VideoError::None;
        double lengthMs = 0; // set once the stream is ready
    };

    virtual ~VideoStream() = default;

    /// Called once a frame.
    virtual Status Follow(const Cue& cue) = 0;
    virtual Vector2 PictureSize() const = 0;
    /// The picture reaches from the origin to its size. Anything that is drawn beyond that is cut off.
    virtual void Draw(DrawList& list, const Matrix4& toWorld, Color tint) const = 0;
};

class VideoDecoder : public Service<VideoDecoder> {
public:
    VideoDecoder();

    /// Opens a video, or returns null if it can't: a web address as a FileVideo, and "cartoon:<name>" as a Cartoon that
    /// comes with the game. No address leads to a file of this device.
    std::function<std::unique_ptr<VideoStream>(const std::string& url)> open;
};

} // namespace Quarrow::Runtime
