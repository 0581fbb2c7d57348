// The client of the service that hosts the channels. It asks for new messages about once a second:
//
//     GET <channel URL><channel>/<cursor>      the keys are in the headers
//
// The reply's first line is the next cursor, a number, and each further line is a message. The first cursor is 0. A
// line with a space tells of the readers: "join 12" or "leave 11", with the number of those who read now.
#pragma once

#include "app/Names.h"
#include "runtime/device/WebRequest.h"
#include "runtime/scene/Routine.h"

#include <cstdint>
#include <functional>

namespace Quarrow::Vexa {

enum class ChannelStatus { TimedOut, UnexpectedDisconnect, Reconnected, ReconnectionAttemptsExhausted };

/// A failure stops it until Reconnect. When the server refuses the channel or a key, it tells that its attempts are
/// exhausted. Its callbacks run on the main thread. They may be empty, and they may unsubscribe, or destroy the
/// service.
class ChannelService : public Trackable {
public:
    static constexpr float period = 1, mostSilence = 5; // seconds

    std::function<void(ChannelStatus)> OnStatus;
    /// Tells the channel and the message's text.
    std::function<void(const std::string&, const std::string&)> OnMessage;
    /// Tells the channel, how many read it now, and whether some have come or gone: "join" or "leave".
    std::function<void(const std::string&, std::int32_t, const std::string&)> OnPresence;

    /// The keys stand in no log.
    ChannelService(std::string subscribeKey, std::string authKey)
        : subscribeKey(std::move(subscribeKey)), authKey(std::move(authKey)) {}
    ChannelService(const ChannelService&) = delete;
    ~ChannelService() { Stop(); }

    /// Leaves an earlier channel.
    void Subscribe(const std::string& channel);
    /// Does nothing when this isn't the present channel. No message comes afterwards, and no request runs.
    void Unsubscribe(const std::string& channel);
    /// Goes on where a failure has stopped it, after a moment.
    void Reconnect();

private:
    void Stop();
    Routine Listen();
    /// Returns what went wrong, if anything did.
    std::optional<ChannelStatus> TakeReply(const WebRequest& reply);
    void TakeLine(const std::string& from, std::string_view line) const;

    const std::string subscribeKey, authKey;
    RoutineHandle listening;
    std::optional<WebRequest> request; // the latest one
    std::string channel;
    std::int64_t cursor = 0;
    bool hasFailed = false; // since the latest reply
    int stops = 0;
};

} // namespace Quarrow::Vexa
