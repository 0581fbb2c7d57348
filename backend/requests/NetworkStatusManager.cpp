/*
 * Decides when failed calls may be tried again. Tickets requested outside the grace period wait in
 * a list, which Update empties by itself or through one popup for all of them. The player's answer
 * starts a grace period, during which new tickets are granted at once.
 */
#include "backend/requests/NetworkStatusManager.h"

#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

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
    // The list is emptied before the tickets are granted.
    for (const std::shared_ptr<RetryTicket>& ticket : std::exchange(tickets, {}))
        ticket->Go();
}

void NetworkStatusManager::ProceedWithRetry() {
    ClearAllTicketsAndReset();
    nextRetryTime = Time::RealNow() + gracePeriod;
}

void NetworkStatusManager::NoteAnswer() {
    gracePeriod = retryGracePeriodSeconds;
    // An answer can shorten the running period but not extend it: with the end at 160 and an
    // answer at 110, it now ends at 116.
    nextRetryTime = std::min(nextRetryTime, Time::RealNow() + gracePeriod);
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
    // This is set before the event, because a subscriber may confirm at once, and the action must
    // have the last word.
    isDisconnected = true;
    OnPresentErrorPopup([self = Ref(this)] {
        self->ProceedWithRetry();
        // The period just begun keeps its old length. Successive answers give 6, 12, 24, 48 and
        // then 60 seconds.
        self->gracePeriod = std::min(2 * self->gracePeriod, longestGracePeriodSeconds);
        self->isDisconnected = false;
    });
}

} // namespace Quarrow::Vexa
