// The channel that brings live news of a tournament: who is in its lobby and its game, who leads, and the reactions.
#pragma once

#include "app/Names.h"
#include "protocol/protocol_common.h"

namespace Quarrow::Vexa {

/// It listens to one channel at a time, and never sends anything.
class IPubNubConnection {
public:
    using MessageCallback = std::function<void(const Protocol::Common::ZentidePubSubMessage&)>;

    virtual ~IPubNubConnection() = default;

    virtual void InitializePubNub(const std::string& subscribeKey, const std::string& authKey) = 0;
    /// The callback takes the place of an earlier one.
    virtual void SubscribeToChannel(const std::string& channelName, MessageCallback onMessageReceived) = 0;
    virtual void UnsubscribeFromChannel(const std::string& channelName) = 0;
    /// Forgets the callback.
    virtual void TearDown() = 0;
};

} // namespace Quarrow::Vexa
