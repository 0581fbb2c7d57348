/*
 * Encodes outgoing events into numbered messages for the transport, and decodes what comes back
 * before raising it. The client takes over the transport, starts it in the constructor and passes
 * its other events on unchanged. Nothing arrives until the owner calls PollEvents.
 */
#include "realtime/transport/ConnectionClient.h"

#include "app/log/L.h"
#include "app/log/RealtimeConnectionLogUtils.h"
#include "app/profile/ProfileManager.h"
#include "protocol/protocol_matchmaker.h"
#include "realtime/transport/TCPUtils.h"
#include "realtime/transport/ThriftUtils.h"

namespace Quarrow::Vexa {

using namespace Protocol::RealTime;

ConnectionClient::ConnectionClient(const Protocol::MatchMaker::MatchMakerInfo& matchMakerInfo,
                                   std::unique_ptr<IConnectionLibrary> library,
                                   IConnectionMessageIdProvider& messageIdProvider)
    : connectionLibrary(std::move(library)), connectionMessageIdProvider(messageIdProvider) {
    connectionLibrary->Connect(matchMakerInfo.ipAddress, matchMakerInfo.port);

    const Profile::BasicInfo& profile = *ProfileManager::Player()->basicInfo;
    realTimePlayer.name = profile.name;
    realTimePlayer.playerID = profile.gamerId;
    realTimePlayer.skinId = -1;
    realTimePlayer.battlePosition = -1;

    // The address of the listener is the key of all these subscriptions, so they end together when
    // it is reset.
    const Listener* owner = listener.get();
    connectionLibrary->OnMessageReceivedEvent.Add(owner, std::bind_front(&ConnectionClient::HandleMessage, this));
    connectionLibrary->OnNetworkReceiveUnconnectedEvent.Add(owner, [this](const std::string& reason) {
        L::Error(reason);
        OnNetworkReceiveUnconnectedEvent(reason);
    });
    // The reference makes the transport raise this object's own event, with the listeners it has
    // by then. A copy would miss those that subscribe later.
    connectionLibrary->OnNetworkLatencyEvent.Add(owner, std::cref(OnNetworkLatencyEvent));
    connectionLibrary->OnNetworkErrorEvent.Add(owner, std::cref(OnNetworkErrorEvent));
    connectionLibrary->OnPeerDisconnect.Add(owner, std::cref(OnPeerDisconnect));
}

void ConnectionClient::Destroy() {
    // Comes first so that nothing the transport does while it closes can reach the listeners.
    UnsubscribeConnectionLibraryEvents();
    connectionLibrary->Dispose();
}

// An empty span sends nothing and takes no number. Otherwise each pass sends one message with its
// own number and drops the events it carried from the front, so the order is kept.
void ConnectionClient::Send(std::span<const ClientMessagePayload> messages) {
    while (!messages.empty()) {
        ClientMessage message;
        message.messages.assign(messages.begin(), messages.end());
        message.correlativeId = connectionMessageIdProvider.NextMessageId();
        std::string buffer = ThriftUtils::EncodeBytes(message);
        // Halves the batch until it fits, under the same number: 9 events become 4, then 2, and
        // the next pass starts with the remaining 7. A single event is sent whatever its length,
        // so the loop ends and each pass makes progress.
        while (buffer.size() > TCPUtils::LongestMessage && message.messages.size() > 1) {
            message.messages.resize(message.messages.size() / 2);
            buffer = ThriftUtils::EncodeBytes(message);
        }
        RealtimeConnectionLogUtils::LogSend(message, connectionLibrary->AnalyticsDetails());
        connectionLibrary->Send(std::move(buffer));
        messages = messages.subspan(message.messages.size());
    }
}

void ConnectionClient::HandleMessage(const std::string& buffer) {
    if (const std::optional<ServerMessage> message = GetServerMessage(buffer)) {
        RealtimeConnectionLogUtils::LogReceive(*message, connectionLibrary->AnalyticsDetails());
        OnMessageReceivedEvent(*message);
    }
}

// A message that can't be decoded is logged and dropped, and the connection goes on.
std::optional<ServerMessage> ConnectionClient::GetServerMessage(const std::string& buffer) const {
    try {
        return VEXA::Decode<ServerMessage>(VEXA::Encoding::Compact, buffer);
    } catch (const std::exception& failure) {
        L::Error(std::string("Error getting server message: ") + failure.what());
        return std::nullopt;
    }
}

} // namespace Quarrow::Vexa
