/*
 * Connects a ChannelService to one message callback. InitializePubNub has to come first, because
 * without a service the other calls subscribe to nothing. Each payload is then decoded from Base64
 * and the compact encoding before the callback gets it, and lost connections are taken up again
 * from the status handler.
 */
#include "realtime/channel/PubNubClient.h"

#include "app/log/L.h"
#include "base/Base64.h"
#include "base/Enumeration.h"
#include "protocol/Encodings.h"
#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

using Protocol::Common::ZentidePubSubMessage;

void PubNubClient::InitializePubNub(const std::string& subscribeKey, const std::string& authKey) {
    // A repeated call destroys the earlier service, which ends its listening. The handlers hold a
    // plain pointer to this client, which owns the service and so outlives it.
    pubnub = std::make_unique<ChannelService>(subscribeKey, authKey);
    pubnub->OnStatus = std::bind_front(&PubNubClient::StatusHandler, this);
    pubnub->OnMessage = std::bind_front(&PubNubClient::MessageHandler, this);
    pubnub->OnPresence = [](const std::string& channel, std::int32_t occupancy, const std::string& event) {
        L::ClassFormat("PubNub Presence {0}: {1} {2}", channel, occupancy, event);
    };
}

void PubNubClient::SubscribeToChannel(const std::string& channelName, MessageCallback callback) {
    onMessageReceived = std::move(callback);
    if (!pubnub)
        return;
    L::Class("Subscribed to " + channelName);
    pubnub->Subscribe(channelName);
}

void PubNubClient::UnsubscribeFromChannel(const std::string& channelName) {
    if (!pubnub)
        return;
    pubnub->Unsubscribe(channelName);
    L::ClassFormat("DateTime {0}, In Unsubscribe, result: {1}", Time::DeviceUtc(), "left " + channelName);
}

// The service has already stopped itself when it reports a failure. The first two cases therefore
// restart it, while after exhausted attempts it stays stopped until someone subscribes again.
void PubNubClient::StatusHandler(ChannelStatus status) {
    switch (status) {
    case ChannelStatus::TimedOut:
    case ChannelStatus::UnexpectedDisconnect:
        L::ClassFormat("PubNub disconnected: {0}, reconnecting...", NameOf(status));
        return pubnub->Reconnect();
    case ChannelStatus::Reconnected:
        return L::Class("PubNub reconnected!");
    case ChannelStatus::ReconnectionAttemptsExhausted:
        return L::Class("PubNub couldn't reconnect");
    }
}

void PubNubClient::MessageHandler(const std::string& channel, const std::string& payload) {
    L::ClassFormat("PubNub Message {0}: {1}", channel, payload);
    // Catching here keeps an exception out of the service's loop, so the remaining lines of the
    // same reply are still delivered.
    try {
        const auto message = VEXA::Decode<ZentidePubSubMessage>(VEXA::Encoding::Compact, FromBase64(payload));
        // The copy keeps the function alive while it runs, even if it calls TearDown or subscribes
        // with another callback.
        if (const MessageCallback callback = onMessageReceived)
            callback(message);
    } catch (const std::exception& exception) {
        L::Error(std::string("Error getting pubnub message: ") + exception.what());
    }
}

} // namespace Quarrow::Vexa
