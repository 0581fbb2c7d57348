// Asks the player once, for everybody who has given up on the network, whether to try again:
//
//     const auto ticket = NetworkStatusManager::Instance().RequestRetryTicket(attempts);
//     co_await Until([&] { return ticket->CanRetry(); });
#pragma once

#include "app/core/Singleton.h"
#include "runtime/device/WebRequest.h"

#include <memory>
#include <vector>

namespace Quarrow::Vexa {

class NetworkStatusManager : public Singleton<NetworkStatusManager> {
public:
    /// For so long after the player's answer, tickets are granted without asking.
    static constexpr float retryGracePeriodSeconds = 6;

    /// It never fails and never expires.
    class RetryTicket {
    public:
        explicit RetryTicket(int attemptCount) : attemptCount(attemptCount) {}
        bool CanRetry() const { return canRetry; }
        int AttemptCount() const { return attemptCount; }
        void Go() { canRetry = true; }

    private:
        int attemptCount;
        bool canRetry = false;
    };

    /// The subscriber shows the retry popup, and runs the action when the player confirms it. While there is no
    /// subscriber, tickets are granted in the next frame.
    Event<Action> OnPresentErrorPopup;

    std::shared_ptr<RetryTicket> RequestRetryTicket(int attemptCount);
    bool HasPendingErrors() const { return !tickets.empty(); }
    /// The retry popup is showing.
    bool IsDisconnected() const { return isDisconnected; }

    /// Grants this one.
    void ClearTicket(const std::shared_ptr<RetryTicket>& ticket);
    /// Grants all that wait.
    void ClearAllTicketsAndReset();
    /// Grants all that wait, and begins the grace period.
    void ProceedWithRetry();
    /// The retry popup has gone with the last application object: grants all that wait, and asks again at the next
    /// failure.
    void ResetForRestart();

    /// Lets a request that nobody looks at any more run to its end, and frees it then: as dropping it does.
    void DisposeWWW(WebRequest) {}

private:
    void Update() override;

    std::vector<std::shared_ptr<RetryTicket>> tickets;
    double nextRetryTime = 0;
    bool isDisconnected = false;
};

} // namespace Quarrow::Vexa
