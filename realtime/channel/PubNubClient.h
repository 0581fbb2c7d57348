// Decodes the messages of a tournament's channel.
#pragma once

#include "realtime/channel/ChannelService.h"
#include "realtime/channel/IPubNubConnection.h"

namespace Quarrow::Vexa {

/// A message that can't be read, or whose callback throws, is logged and dropped.
class PubNubClient final : public IPubNubConnection {
public:
    void InitializePubNub(const std::string& subscribeKey, const std::string& authKey) override;
    void SubscribeToChannel(const std::string& channelName, MessageCallback onMessageReceived) override;
    void UnsubscribeFromChannel(const std::string& channelName) override;
    void TearDown() override { onMessageReceived = nullptr; }

private:
    void StatusHandler(ChannelStatus status);
    void MessageHandler(const std::string& channel, const std::string& payload);

    std::unique_ptr<ChannelService> pubnub;
    MessageCallback onMessageReceived;
};

} // namespace Quarrow::Vexa
