// Decides when a download that has failed may be tried again:
//
//     DownloadRetries retries;
//     while (!succeeded)
//         co_await retries.WaitAfterFailure(timedOut);
#pragma once

#include "backend/requests/ThriftServer.h"

namespace Quarrow::Vexa {

/// There are three attempts in a batch, and the wait between them is doubled after each failure but a time-out. After a
/// batch, the next one begins when the player wants to try again.
class DownloadRetries {
public:
    /// The number of failures so far.
    int AttemptCount() const { return attemptCount; }
    /// Ends when the next attempt may begin.
    Routine WaitAfterFailure(bool timedOut);

private:
    int attemptCount = 0, retryCount = ThriftServer::RequestAttempts();
    float retryDelayMult = ThriftServer::retryDelay; // in seconds
};

} // namespace Quarrow::Vexa
