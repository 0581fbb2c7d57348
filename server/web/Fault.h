// The faults that tests inject into the server's replies, to see how the client handles them. See LocalServer::Inject.
#pragma once

#include "protocol/protocol.h"
#include "server/web/Http.h"

#include <functional>

namespace Quarrow::Local {

struct Fault {
    // With these, the server doesn't execute the request.
    /// Status 418. The client expects JSON with "title", "description" and "action".
    static Fault Maintenance(std::string body);
    static Fault Refusal(VEXA::Protocol::Error error);
    static Fault Refusal(VEXA::Protocol::ErrorReason reason, std::string details = {});
    /// A reply as from a proxy on the way: plain text without an error record.
    static Fault Status(int status, std::string body = {});

    // With these, the server executes the request, but changes the reply.
    /// The reply is held back until LocalServer::Release.
    static Fault Stall();
    /// The headers are right, but the body contains no records.
    static Fault BrokenBody();
    /// The connection ends in the middle of the body.
    static Fault CutOff();
    /// Sets a header, such as "Content-Type" or "Set-Cookie", or removes it if there is no value.
    static Fault Header(std::string name, std::optional<std::string> value);
    static Fault Body(std::string body);
    /// The body depends on the request.
    static Fault Answer(std::function<std::string(const Request&)> bodyFor);
    static Fault Change(std::function<void(Reply&)> change);

    std::optional<Reply> instead{};
    std::function<void(const Request&, Reply&)> change{}; // called from the server's threads
    bool stalls = false;
};

/// Selects the requests that a fault affects. Each attempt of the client is a request.
struct Target {
    static constexpr int untilCleared = -1;

    /// The Request::path, such as "player/poll" or ConfigPath. If it is empty, the fault affects all calls, but no
    /// other requests.
    std::string path{};
    int times = untilCleared;
};

} // namespace Quarrow::Local
