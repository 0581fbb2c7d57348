/*
 * Counts failures, spaces out the attempts, and waits for the player's consent once a batch is
 * used up.
 */
#include "backend/DownloadRetries.h"

#include "backend/requests/NetworkStatusManager.h"

namespace Quarrow::Vexa {

Routine DownloadRetries::WaitAfterFailure(bool timedOut) {
    ++attemptCount;
    if (!timedOut)
        retryDelayMult *= 2;
    // With three attempts, the first two failures wait here, and the third goes on to the ticket.
    if (--retryCount > 0) {
        co_await RealSeconds(retryDelayMult);
        co_return;
    }
    const auto ticket = NetworkStatusManager::Instance().RequestRetryTicket(attemptCount);
    co_await Until([&] { return ticket->CanRetry(); });
    retryCount = ThriftServer::RequestAttempts();
    retryDelayMult = ThriftServer::retryDelay;
}

} // namespace Quarrow::Vexa
