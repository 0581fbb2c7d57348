/*
 * Adapts a message socket to the transport interface. Connect creates the socket, and PollEvents
 * takes what it has gathered and turns each entry into one of the transport's events on the
 * caller's thread. Without a socket, before Connect or after Dispose, sending and polling do
 * nothing.
 */
#include "realtime/transport/LiteNetLibrary.h"

#include "backend/ConfigManager.h"
#include "backend/Constants.h"

namespace Quarrow::Vexa {

void LiteNetLibrary::Connect(const std::string& hostname, std::int32_t port) {
    const std::chrono::milliseconds longestSilence(ConfigManager::Active().settings->peerInactivityMs);
    client.emplace(hostname, port, Constants::BattleConnectionKey(), longestSilence);
}

void LiteNetLibrary::Send(std::string buffer) {
    if (client)
        client->Send(buffer);
}

void LiteNetLibrary::PollEvents() {
    if (!client)
        return;
    // The check is repeated for each event, because those left in the batch must not be raised
    // once the socket is gone.
    for (const MessageSocket::Event& event : client->Poll())
        if (client) // a listener may dispose of the transport
            Handle(event);
}

void LiteNetLibrary::Handle(const MessageSocket::Event& event) {
    using enum MessageSocket::Event::Type;
    switch (event.type) {
    case Connected:
        isConnected = true;
        break;
    case Disconnected:
        // Cleared before the event, so that a listener that asks finds the transport disconnected.
        // The reason is Custom whatever the cause, which only the text tells.
        isConnected = false;
        OnPeerDisconnect(LibraryDisconnectedReason::Custom,
                         "LiteNetLib Client Disconnect: " + event.text + " " + event.error);
        break;
    case Message:
        OnMessageReceivedEvent(event.text);
        break;
    case Latency:
        OnNetworkLatencyEvent(event.latency);
        break;
    case Error:
        OnNetworkErrorEvent("LiteNetLib Error: " + event.error);
        break;
    case Stranger:
        OnNetworkReceiveUnconnectedEvent("Udp Client network Error Unconnect: " + event.text);
        break;
    }
}

} // namespace Quarrow::Vexa
