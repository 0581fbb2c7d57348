// Serves the calls of clients. It checks the headers and the session, executes a repeated call only once, and adds what
// has changed in the profile to the reply.
#pragma once

#include "server/calls/Call.h"

namespace Quarrow::Local {

class Backend {
public:
    /// Without the debug calls, it refuses them as it does unknown ones.
    Backend(World& world, Matchmaker& matchmaker, Cups& cups, bool hasDebugCalls);

    Reply Serve(const Request& request);

private:
    struct Answered {
        std::string path, requestId;
        Endpoint::Answer answer;
    };

    Reply ServeCall(const Endpoint& endpoint, const Request& request, VEXA::Encoding replyEncoding);
    const Account& Caller(const Request& request) const;
    Endpoint::Answer AnswerOnce(const Endpoint& endpoint, Call& call, const Request& request);
    Headers SuccessHeaders(VEXA::Encoding encoding) const;

    World& world;
    Matchmaker& matchmaker;
    Cups& cups;
    Endpoints endpoints;
    std::map<std::string, std::deque<Answered>> answered; // each player's latest calls, by gamer id
};

} // namespace Quarrow::Local
