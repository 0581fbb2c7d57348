// One exchange with the backend: sent, watched for progress, and read.
#pragma once

#include "backend/ProgressWatch.h"
#include "backend/requests/BackendReply.h"
#include "backend/requests/InternalRequest.h"
#include "runtime/device/Jobs.h"

namespace Quarrow::Vexa {

/// Dropping it cancels it: the exchange runs to its end, and nobody looks at the reply.
class InternalAttempt {
public:
    /// Timeout lasts for as long as nothing moves. Offline is the failure of the network for a call that is traced.
    enum class State { Active, Timeout, Success, Failure, Offline };

    /// Sends the call, which is prepared and outlives the attempt.
    explicit InternalAttempt(InternalRequest& request);

    /// Once a frame.
    void Update();
    bool Is(State wanted) const { return state == wanted; }
    /// In the last three states.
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
