// What can go wrong with a request, for the tests of those who send it. See LocalServer::Inject.
#pragma once

#include "protocol/protocol.h"
#include "server/Http.h"

#include <functional>

namespace Quarrow::Local {

struct Fault {
    // The server does nothing of what it was asked.
    /// Status 418. The client expects JSON with "title", "description" and "action".
    static Fault Maintenance(std::string body);
    static Fault Refusal(VEXA::Protocol::Error error);
    static Fault Refusal(VEXA::Protocol::ErrorReason reason, std::string details = {});
    /// As from a proxy on the way: plain text, no error record.
    static Fault Status(int status, std::string body = {});

    // The server does what it was asked, and the reply suffers.
    /// Held back until LocalServer::Release.
    static Fault Stall();
    /// Good headers over bytes that are no records.
    static Fault BrokenBody();
    /// The connection ends in the middle of the body.
    static Fault CutOff();
    /// Sets a header, such as "Content-Type" or "Set-Cookie"; without a value it takes the header out.
    static Fault Header(std::string name, std::optional<std::string> value);
    static Fault Body(std::string body);
    static Fault Change(std::function<void(Reply&)> change);

    std::optional<Reply> instead{};
    std::function<void(Reply&)> change{}; // called from the server's threads
    bool stalls = false;
};

/// The requests that a fault strikes. Each attempt of the client is a request.
struct Target {
    static constexpr int untilCleared = -1;

    /// As Request::path has it: "player/poll", ConfigPath. Empty for all calls, which leaves the other paths alone.
    std::string path{};
    int times = untilCleared;
};

} // namespace Quarrow::Local
