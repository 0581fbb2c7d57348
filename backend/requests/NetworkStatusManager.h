// Asks the player whether to try again when the network fails, once for everything that has failed:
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
    /// For this time after the player's answer, tickets are granted without asking. It is doubled each time,
    /// until the server answers a call.
    static constexpr float retryGracePeriodSeconds = 6, longestGracePeriodSeconds = 60;

    /// The permission to try again, which is granted sooner or later. A ticket never expires.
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
    /// subscriber, and during a game, tickets are granted in the next frame.
    Event<Action> OnPresentErrorPopup;
    /// The game lasts as long as this object is active.
    void BeginGame(Ref<SceneObject> screen) { gameScreen = screen; }

    std::shared_ptr<RetryTicket> RequestRetryTicket(int attemptCount);
    bool HasPendingErrors() const { return !tickets.empty(); }
    /// Whether the retry popup is open.
    bool IsDisconnected() const { return isDisconnected; }

    /// Grants this ticket.
    void ClearTicket(const std::shared_ptr<RetryTicket>& ticket);
    /// Grants all waiting tickets.
    void ClearAllTicketsAndReset();
    /// Grants all waiting tickets, and begins the grace period.
    void ProceedWithRetry();
    /// Called when the server has answered a call.
    void NoteAnswer();
    /// Called after a restart, which has closed the retry popup. Grants all waiting tickets, and lets the next failure
    /// open the popup again.
    void ResetForRestart();

    /// Drops a request that is no longer needed. It runs to its end and is then freed.
    void DisposeWWW(WebRequest) {}

private:
    void Update() override;

    Ref<SceneObject> gameScreen;
    std::vector<std::shared_ptr<RetryTicket>> tickets;
    double nextRetryTime = 0;
    float gracePeriod = retryGracePeriodSeconds;
    bool isDisconnected = false;
};

} // namespace Quarrow::Vexa
