/*
 * Sends and receives through a UDP socket that exists from Connect until Dispose. Without it, Send
 * and PollEvents do nothing, though IsConnected stays true once Connect has been called.
 */
#include "realtime/transport/UDPClientLibrary.h"

namespace Quarrow::Vexa {

void UDPClientLibrary::Connect(const std::string& hostname, std::int32_t port) {
    client.emplace(hostname, port);
    hasConnected = true;
}

void UDPClientLibrary::Send(std::string buffer) {
    if (client)
        client->Send(buffer);
}

void UDPClientLibrary::PollEvents() {
    if (!client)
        return;
    for (const std::string& datagram : client->Receive())
        if (client) // a listener may dispose of the transport
            OnMessageReceivedEvent(datagram);
}

} // namespace Quarrow::Vexa
