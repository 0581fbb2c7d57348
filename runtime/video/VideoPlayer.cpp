/*
 * Keeps the state and the position of one video and leads its stream along. The methods for
 * control only change these fields; Update then moves the clock, tells the stream and turns its
 * status into at most one event. An address that can't be opened thus shows as an error in the
 * next Update, not in Open. Ready comes before other events of a working stream, and length is
 * known only from then on.
 */
#include "runtime/video/VideoPlayer.h"

#include "runtime/core/Time.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/scene/FieldList.h"

#include <cmath>

namespace Quarrow::Runtime {

namespace {
const Registered<VideoPlayer> registeredVideoPlayer;
}

void VideoPlayer::Fields(FieldList& f) {
    f("loop", &VideoPlayer::loop)("muted", &VideoPlayer::muted);
    f.Operation("Play", &VideoPlayer::Play).Operation("Pause", &VideoPlayer::Pause);
    f.Operation("Stop", &VideoPlayer::Stop);
}

void VideoPlayer::Open(const std::string& url, bool playAtOnce) {
    Close();
    stream = VideoDecoder::Current().open(url);
    state = playAtOnce ? State::Playing : State::Stopped;
}

void VideoPlayer::Close() {
    stream.reset();
    state = State::Closed;
    prepared = seeking = false;
    position = length = 0;
}

void VideoPlayer::Play() {
    if (state == State::Finished)
        position = 0;
    if (state != State::Closed)
        state = State::Playing;
}

void VideoPlayer::Pause() {
    if (state == State::Playing)
        state = State::Paused;
}

void VideoPlayer::Stop() {
    if (state != State::Closed)
        state = State::Stopped;
    position = 0;
}

void VideoPlayer::Seek(double milliseconds) {
    if (state == State::Closed)
        return;
    if (state == State::Finished)
        state = State::Paused;
    // Before the video is prepared its length is unknown, so Prepare applies the upper limit: a
    // seek to 5000 in a video of 3000 ms ends at 3000.
    position = std::max(0.0, prepared ? std::min(milliseconds, length) : milliseconds);
    seeking = true;
}

// An event is the last thing that an update does: its handlers may open the next video.
void VideoPlayer::Update() {
    if (state == State::Closed)
        return;
    // The clock stands still during a seek until the stream has caught up. The stream is followed
    // even when the clock rests, because it loads and decodes in that call.
    const bool running = IsPlaying() && !seeking && !Lifecycle::IsPaused();
    const bool ends = running && Advance();
    const VideoStream::Status status = stream ? stream->Follow({position, running, muted, loop})
                                              : VideoStream::Status{.error = VideoError::LoadFailed};
    if (status.error != VideoError::None) {
        // Closed before the event, so that a video opened by a handler isn't closed again.
        Close();
        OnEvent(VideoEvent::Error, status.error);
    } else if (ends) {
        state = State::Finished;
        OnEvent(VideoEvent::Finished, VideoError::None);
    } else if (status.ready && !prepared) {
        // A seek from before this moment stays pending, and a later Update reports it.
        Prepare(status.lengthMs);
    } else if (status.ready && std::exchange(seeking, false)) {
        OnEvent(VideoEvent::SeekFinished, VideoError::None);
    }
}

void VideoPlayer::Prepare(double lengthMs) {
    prepared = true;
    length = lengthMs;
    position = std::min(position, length);
    OnEvent(VideoEvent::Ready, VideoError::None);
}

bool VideoPlayer::Advance() {
    position += 1000.0 * Time::UnscaledDelta();
    if (position < length)
        return false;
    // With length 3000, a looping video at 3020 goes on at 20, keeping the surplus. A length of 0
    // has to end instead, as fmod by 0 gives no number.
    const bool goesRound = loop && length > 0;
    position = goesRound ? std::fmod(position, length) : length;
    return !goesRound;
}

} // namespace Quarrow::Runtime
