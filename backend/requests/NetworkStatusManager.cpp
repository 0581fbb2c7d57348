#include "backend/requests/NetworkStatusManager.h"

#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

/// What fails so soon after a grace period has been failing all the time: a batch of attempts may take so long.
static constexpr double secondsOfABatch = 20;

std::shared_ptr<NetworkStatusManager::RetryTicket> NetworkStatusManager::RequestRetryTicket(int attemptCount) {
    auto ticket = std::make_shared<RetryTicket>(attemptCount);
    if (Time::RealNow() <= nextRetryTime)
        ticket->Go();
    else
        tickets.push_back(ticket);
    return ticket;
}

void NetworkStatusManager::ClearTicket(const std::shared_ptr<RetryTicket>& ticket) {
    ticket->Go();
    std::erase(tickets, ticket);
}

void NetworkStatusManager::ClearAllTicketsAndReset() {
    for (const std::shared_ptr<RetryTicket>& ticket : std::exchange(tickets, {}))
        ticket->Go();
}

void NetworkStatusManager::ProceedWithRetry() {
    ClearAllTicketsAndReset();
    nextRetryTime = Time::RealNow() + gracePeriod;
}

void NetworkStatusManager::ResetForRestart() {
    ClearAllTicketsAndReset();
    isDisconnected = false;
}

void NetworkStatusManager::Update() {
    if (isDisconnected || !HasPendingErrors())
        return;
    if (OnPresentErrorPopup.IsEmpty() || (gameScreen && gameScreen->IsActive()))
        return ProceedWithRetry();
    const bool goesOnFailing = nextRetryTime > 0 && Time::RealNow() < nextRetryTime + secondsOfABatch;
    gracePeriod = goesOnFailing ? std::min(2 * gracePeriod, longestGracePeriodSeconds) : retryGracePeriodSeconds;
    isDisconnected = true;
    OnPresentErrorPopup([self = Ref(this)] {
        self->ProceedWithRetry();
        self->isDisconnected = false;
    });
}

} // namespace Quarrow::Vexa
