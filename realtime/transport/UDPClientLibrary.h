// A transport that sends each message as one datagram. Nothing makes up for a datagram that is lost.
#pragma once

#include "realtime/transport/IConnectionLibrary.h"
#include "runtime/device/UdpSocket.h"

#include <optional>

namespace Quarrow::Vexa {

/// Raises no event but OnMessageReceivedEvent, and counts as connected from Connect on.
class UDPClientLibrary : public IConnectionLibrary {
public:
    void Connect(const std::string& hostname, std::int32_t port) override;
    void Send(std::string buffer) override;
    void Dispose() override { client.reset(); }
    bool IsConnected() const override { return hasConnected; }
    float DestroyDelay() const override { return 0; }
    void PollEvents() override;
    std::string AnalyticsDetails() const override { return ""; }

private:
    std::optional<UdpSocket> client;
    bool hasConnected = false;
};

} // namespace Quarrow::Vexa
