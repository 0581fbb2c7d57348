// One attempt at a call. It sends the request, watches the progress and reads the reply.
#pragma once

#include "backend/ProgressWatch.h"
#include "backend/requests/BackendReply.h"
#include "backend/requests/InternalRequest.h"
#include "runtime/device/Jobs.h"

namespace Quarrow::Vexa {

/// Destroying an attempt cancels it: the transfer runs to its end, but nobody looks at the reply.
class InternalAttempt {
public:
    /// Timeout lasts as long as there is no progress. Offline means that the network has failed during a traced call.
    enum class State { Active, Timeout, Success, Failure, Offline };

    /// Sends the request, which must be prepared and must outlive the attempt.
    explicit InternalAttempt(InternalRequest& request);

    /// Must be called once a frame.
    void Update();
    bool Is(State wanted) const { return state == wanted; }
    /// The reply, which exists only in the last three states.
    BackendReply& Reply() const { return reading.value().Result(); }

private:
    WebRequest Send();
    void WatchProgress();
    void StartReading();
    void Conclude();

    InternalRequest& request;
    int attemptNumber;
    double startTime, responseTime = 0;
    ProgressWatch watch;
    WebRequest www;
    std::optional<Job<BackendReply>> reading;
    State state = State::Active;
};

} // namespace Quarrow::Vexa
