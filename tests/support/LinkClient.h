// A client of the game server with nothing around it: it sends and receives whole messages.
#pragma once

#include "protocol/Encodings.h"
#include "protocol/Frame.h"
#include "protocol/protocol_realtime.h"
#include "runtime/device/TcpSocket.h"

#include <vector>

namespace Quarrow::Testing {

class LinkClient {
public:
    using ClientMessage = VEXA::Protocol::RealTime::ClientMessage;
    using ServerMessage = VEXA::Protocol::RealTime::ServerMessage;

    explicit LinkClient(int port) : socket("127.0.0.1", port) {}

    void Send(const ClientMessage& message) { socket.Send(VEXA::Framed(Encode(VEXA::Encoding::Compact, message))); }

    /// The messages that have arrived since the last call. Throws when they are none.
    std::vector<ServerMessage> Receive() {
        bytes += socket.Receive();
        std::vector<ServerMessage> messages;
        for (std::size_t size; bytes.size() >= header && bytes.size() >= header + (size = VEXA::FramedSize(bytes));
             bytes.erase(0, header + size)) {
            const std::string_view body = std::string_view(bytes).substr(header, size);
            messages.push_back(VEXA::Decode<ServerMessage>(VEXA::Encoding::Compact, body));
        }
        return messages;
    }
    /// How many bytes of an incomplete message have arrived.
    std::size_t Rest() const { return bytes.size(); }

    Runtime::TcpSocket socket;

private:
    static constexpr std::size_t header = VEXA::FrameHeaderSize;

    std::string bytes;
};

} // namespace Quarrow::Testing
