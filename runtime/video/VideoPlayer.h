// Plays one video at a time. A VideoDisplay shows it.
#pragma once

#include "runtime/scene/Component.h"
#include "runtime/video/VideoDecoder.h"

namespace Quarrow::Runtime {

enum class VideoEvent { Ready, Finished, Error, SeekFinished };

/// Videos play in unscaled time, whether or not their pictures come in time. They stand still while the player isn't
/// running or the game is paused.
class VideoPlayer : public Component {
public:
    /// Raised in the player's update, never inside a call of its methods. After an error the video is closed.
    Event<VideoEvent, VideoError> OnEvent;

    // These settings stay the same when another video is opened.
    /// A looping video never finishes.
    bool loop = false;
    bool muted = false;

    static void Fields(FieldList& f);

    /// Closes the video that was open, and opens this one. The event Ready or Error follows.
    void Open(const std::string& url, bool playAtOnce);
    void Close();
    /// Plays the video as soon as it is prepared. A finished video starts from its beginning.
    void Play();
    void Pause();
    /// Goes back to the beginning. The video stays prepared.
    void Stop();
    /// Moves to this position, or to the nearest end of the video. The event SeekFinished follows, just once for all
    /// calls before it. A finished video is then paused at the new position.
    void Seek(double milliseconds);

    bool IsPrepared() const { return prepared; }
    bool IsPlaying() const { return prepared && state == State::Playing; }
    bool IsPaused() const { return prepared && state == State::Paused; }
    bool IsFinished() const { return state == State::Finished; }
    double PositionMs() const { return position; }
    /// 0 until the video is prepared.
    double LengthMs() const { return length; }
    /// Null until the video is prepared.
    const VideoStream* PreparedStream() const { return prepared ? stream.get() : nullptr; }

private:
    enum class State { Closed, Stopped, Playing, Paused, Finished };

    void Update() override;
    void Prepare(double lengthMs);
    /// Whether the video has come to its end.
    bool Advance();

    std::unique_ptr<VideoStream> stream;
    State state = State::Closed;
    bool prepared = false, seeking = false;
    double position = 0, length = 0;
};

} // namespace Quarrow::Runtime
