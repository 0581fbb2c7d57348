// Turns the records that the client and the game server exchange into messages of a transport, and back.
#pragma once

#include "protocol/protocol_realtime.h"
#include "realtime/IConnectionMessageIdProvider.h"
#include "realtime/transport/IConnectionLibrary.h"

#include <span>

namespace VEXA::Protocol::MatchMaker {
struct MatchMakerInfo;
}

namespace Quarrow::Vexa {

/// Lives as long as its transport, and begins to connect when it is made.
class ConnectionClient {
public:
    using ClientMessagePayload = Protocol::RealTime::ClientMessagePayload;
    using ServerMessage = Protocol::RealTime::ServerMessage;

    Event<const ServerMessage&> OnMessageReceivedEvent;
    // These are the transport's.
    Event<const std::string&> OnNetworkReceiveUnconnectedEvent;
    Event<std::int32_t> OnNetworkLatencyEvent;
    Event<const std::string&> OnNetworkErrorEvent;
    Event<LibraryDisconnectedReason, const std::string&> OnPeerDisconnect;

    /// The provider must outlive the client.
    ConnectionClient(const Protocol::MatchMaker::MatchMakerInfo& matchMakerInfo,
                     std::unique_ptr<IConnectionLibrary> connectionLibrary,
                     IConnectionMessageIdProvider& messageIdProvider);

    /// Sends the events in one message, or in several if they are too long for one.
    void Send(std::span<const ClientMessagePayload> messages);
    /// From now on the transport's events reach nobody.
    void UnsubscribeConnectionLibraryEvents() { listener.reset(); }
    void PollEvents() { connectionLibrary->PollEvents(); }
    void Destroy();
    bool IsConnected() const { return connectionLibrary->IsConnected(); }
    float DestroyDelay() const { return connectionLibrary->DestroyDelay(); }

    /// The local player. This record is never sent.
    Protocol::RealTime::RealTimePlayer& RealTimePlayer() { return realTimePlayer; }

private:
    void HandleMessage(const std::string& buffer);
    std::optional<ServerMessage> GetServerMessage(const std::string& buffer) const;

    struct Listener : Trackable {};

    std::unique_ptr<IConnectionLibrary> connectionLibrary;
    std::unique_ptr<const Listener> listener = std::make_unique<Listener>(); // owns the subscriptions to the transport
    IConnectionMessageIdProvider& connectionMessageIdProvider;
    Protocol::RealTime::RealTimePlayer realTimePlayer;
};

} // namespace Quarrow::Vexa
