// Collects the messages of the matches for the thread that sends them.
#pragma once

#include "base/Instant.h"
#include "server/links/Links.h"

#include <functional>

namespace Quarrow::Local {

class Outbox {
public:
    /// The clock tells the time that each message carries.
    explicit Outbox(std::function<Instant()> now) : now(std::move(now)) {}

    void Send(std::vector<LinkId> links, RealTime::ServerMessage message);
    void Send(LinkId link, RealTime::ServerMessage message) { Send(std::vector{link}, std::move(message)); }
    /// Tells a client why it can't play here or any longer, and ends its connection.
    void Refuse(LinkId link, RealTime::RealTimeErrorReason reason, std::string details);
    void Close(LinkId link) { outgoing.push_back({{link}, {}, true}); }

    std::vector<Outgoing> Take() { return std::exchange(outgoing, {}); }

private:
    std::function<Instant()> now;
    std::vector<Outgoing> outgoing;
};

} // namespace Quarrow::Local
