// Plays one video at a time. A VideoDisplay shows it.
#pragma once

#include "runtime/scene/Component.h"
#include "runtime/video/VideoDecoder.h"

namespace Quarrow::Runtime {

enum class VideoEvent { Ready, Finished, Error, SeekFinished };

/// Its time is unscaled, and stands still while the player is hidden or the game is paused.
class VideoPlayer : public Component {
public:
    /// Raised in the player's update, never inside a call. After an error the video is closed.
    Event<VideoEvent, VideoError> OnEvent;

    // These hold from one video to the next.
    /// A looping video never finishes.
    bool loop = false;
    bool muted = false;

    static void Fields(FieldList& f);

    /// In place of the video that was open. Ready or Error follows.
    void Open(const std::string& url, bool playAtOnce);
    void Close();
    /// As soon as it is prepared; a finished video from its beginning.
    void Play();
    void Pause();
    /// Goes back to the beginning, and stays prepared.
    void Stop();
    /// To no further than the ends. SeekFinished follows, once for all that were asked meanwhile. A finished video is
    /// paused there.
    void Seek(double milliseconds);

    bool IsPrepared() const { return prepared; }
    bool IsPlaying() const { return prepared && state == State::Playing; }
    bool IsPaused() const { return prepared && state == State::Paused; }
    bool IsFinished() const { return state == State::Finished; }
    double PositionMs() const { return position; }
    /// 0 until it is prepared.
    double LengthMs() const { return length; }
    /// Null until it is prepared.
    const VideoStream* PreparedStream() const { return prepared ? stream.get() : nullptr; }

private:
    enum class State { Closed, Stopped, Playing, Paused, Finished };

    void Update() override;
    void Prepare(double lengthMs);
    void Advance();

    std::unique_ptr<VideoStream> stream;
    State state = State::Closed;
    bool prepared = false, seeking = false;
    double position = 0, length = 0;
};

} // namespace Quarrow::Runtime
