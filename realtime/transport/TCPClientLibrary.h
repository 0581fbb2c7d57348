// The transport over TCP. A thread of the socket does the waiting, so this class needs none of its own.
#pragma once

#include "realtime/transport/IConnectionLibrary.h"
#include "realtime/transport/TCPConnectivityTracker.h"
#include "runtime/device/TcpSocket.h"

#include <optional>
#include <queue>

namespace Quarrow::Vexa {

/// While no connection comes about, it tries again each second. No event tells so: the owner notices the silence.
class TCPClientLibrary : public IConnectionLibrary {
public:
    /// The longest message that is accepted from the server.
    static constexpr std::size_t bufferSize = 16384;

    /// The tracker is told when the connection stands and whenever a message arrives. It must outlive the transport.
    explicit TCPClientLibrary(TCPConnectivityTracker& connectivityTracker) : connectivityTracker(connectivityTracker) {}

    void Connect(const std::string& hostname, std::int32_t port) override;
    void Send(std::string buffer) override;
    void Dispose() override;
    bool IsConnected() const override { return isConnected; }
    float DestroyDelay() const override { return 0.5f; }
    void PollEvents() override;
    std::string AnalyticsDetails() const override { return analyticsDetails; }
    void SetAnalyticsDetails(std::string details) { analyticsDetails = std::move(details); }

private:
    struct Ending {
        LibraryDisconnectedReason reason;
        std::string details;
    };

    void OpenSocket();
    void Receive();
    /// Moves whole messages from the received bytes to the queue.
    void CutMessages();

    TCPConnectivityTracker& connectivityTracker;
    std::string analyticsDetails;
    std::string hostname;
    std::int32_t port = 0;
    std::optional<TcpSocket> client; // empty before Connect, and after the connection has ended
    Ticks latestAttempt{};
    std::vector<std::string> firstMessages; // those from before the connection stands, which each attempt sends anew
    std::string receivedBytes;
    std::queue<std::string> receivedMessages;
    std::optional<Ending> ending; // reported after the messages
    bool isConnected = false;
};

} // namespace Quarrow::Vexa
