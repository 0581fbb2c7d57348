// The client of the service that hosts the channels. It asks for new messages about once a second:
//
//     GET <channel URL><channel>/<cursor>      the keys are in the headers
//
// The reply's first line is the next cursor, and each further line is a message. The first cursor is 0.
#pragma once

#include "app/Names.h"
#include "runtime/device/WebRequest.h"
#include "runtime/scene/Routine.h"

#include <optional>

namespace Quarrow::Vexa {

enum class ChannelStatus { TimedOut, UnexpectedDisconnect, Reconnected, ReconnectionAttemptsExhausted };
constexpr std::string_view NamesOf(ChannelStatus) {
    return "TimedOut UnexpectedDisconnect Reconnected ReconnectionAttemptsExhausted";
}

/// A failure stops it until Reconnect. All events are raised on the main thread.
class ChannelService : public Trackable {
public:
    static constexpr float period = 1, mostSilence = 10; // seconds
    /// After so many failures in a row it gives up.
    static constexpr int mostFailures = 30;

    Event<ChannelStatus> OnStatus;
    /// Tells the channel and the message's text.
    Event<const std::string&, const std::string&> OnMessage;

    /// The keys stand in no log.
    ChannelService(std::string subscribeKey, std::string authKey)
        : subscribeKey(std::move(subscribeKey)), authKey(std::move(authKey)) {}
    ChannelService(const ChannelService&) = delete;
    ~ChannelService() { Unsubscribe(); }

    /// Leaves an earlier channel.
    void Subscribe(const std::string& channel);
    void Unsubscribe();
    /// Goes on where a failure has stopped it, after a moment.
    void Reconnect();

private:
    Routine Listen();
    /// Returns what went wrong, if anything did.
    std::optional<ChannelStatus> TakeReply(const WebRequest& request);

    const std::string subscribeKey, authKey;
    RoutineHandle listening;
    std::string channel, cursor;
    int failures = 0;
};

} // namespace Quarrow::Vexa
