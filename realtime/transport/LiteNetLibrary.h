// A transport over UDP that makes up for lost datagrams, so that every message arrives once and in order.
#pragma once

#include "realtime/transport/IConnectionLibrary.h"
#include "runtime/device/MessageSocket.h"

#include <optional>

namespace Quarrow::Vexa {

/// The server must require the connection key of the deployment as the first message.
class LiteNetLibrary : public IConnectionLibrary {
public:
    void Connect(const std::string& hostname, std::int32_t port) override;
    void Send(std::string buffer) override;
    void Dispose() override { client.reset(); }
    bool IsConnected() const override { return isConnected; }
    float DestroyDelay() const override { return 0.1f; }
    void PollEvents() override;
    std::string AnalyticsDetails() const override { return ""; }

private:
    void Handle(const MessageSocket::Event& event);

    std::optional<MessageSocket> client;
    bool isConnected = false;
};

} // namespace Quarrow::Vexa
