// What passes between the thread that reads and writes the sockets of clients, and the matches, which know no sockets.
#pragma once

#include "protocol/protocol_realtime.h"

#include <cstdint>
#include <vector>

namespace VEXA::Protocol {}

namespace Quarrow::Local {

namespace RealTime = VEXA::Protocol::RealTime;

/// Identifies the connection of a client. A number is never used twice.
enum class LinkId : std::uint64_t {};

/// A message for clients, or the end of their connections. The messages before it still reach them.
struct Outgoing {
    std::vector<LinkId> links;
    std::optional<RealTime::ServerMessage> message;
    bool closes = false;
};

/// Whoever receives what clients send. Only one call runs at a time, and none of them waits for anything.
class ILinkListener {
public:
    virtual ~ILinkListener() = default;

    virtual void Receive(LinkId link, const RealTime::ClientMessage& message) = 0;
    /// The connection is gone, whoever has ended it. Also called for connections that never sent anything.
    virtual void Lose(LinkId link) = 0;
    /// Called at least every 20 ms, and after each group of the other calls.
    virtual void Tick() = 0;
    /// What is to be sent since the last call, in this order.
    virtual std::vector<Outgoing> TakeOutgoing() = 0;
    /// Whether something is under way that a Tick will hear of soon, even if no client sends anything.
    virtual bool IsBusy() const { return false; }
};

} // namespace Quarrow::Local
