// A client of the game server with nothing around it: it sends and receives whole messages.
#pragma once

#include "protocol/Encodings.h"
#include "protocol/protocol_realtime.h"
#include "runtime/device/TcpSocket.h"

#include <vector>

namespace Quarrow::Testing {

class LinkClient {
public:
    using ClientMessage = VEXA::Protocol::RealTime::ClientMessage;
    using ServerMessage = VEXA::Protocol::RealTime::ServerMessage;

    explicit LinkClient(int port) : socket("127.0.0.1", port) {}

    static std::string Frame(std::string_view body) {
        return std::string{char(body.size() >> 8), char(body.size())}.append(body);
    }

    void Send(const ClientMessage& message) { socket.Send(Frame(Encode(VEXA::Encoding::Compact, message))); }

    /// The messages that have arrived since the last call. Throws when they are none.
    std::vector<ServerMessage> Receive() {
        bytes += socket.Receive();
        std::vector<ServerMessage> messages;
        for (; bytes.size() >= 2 && bytes.size() >= 2 + BodySize(); bytes.erase(0, 2 + BodySize())) {
            const std::string_view body = std::string_view(bytes).substr(2, BodySize());
            messages.push_back(VEXA::Decode<ServerMessage>(VEXA::Encoding::Compact, body));
        }
        return messages;
    }
    /// How many bytes of an incomplete message have arrived.
    std::size_t Rest() const { return bytes.size(); }

    Runtime::TcpSocket socket;

private:
    std::size_t BodySize() const { return std::uint8_t(bytes[0]) << 8 | std::uint8_t(bytes[1]); }

    std::string bytes;
};

} // namespace Quarrow::Testing
