// The way of every call: its headers and session are checked, it is answered once however often it comes, and the reply
// brings what has changed in the profile.
#pragma once

#include "server/calls/Call.h"

namespace Quarrow::Local {

class Backend {
public:
    explicit Backend(World& world);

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
    Endpoints endpoints;
    std::map<std::string, std::deque<Answered>> answered; // each player's latest calls, by gamer id
};

} // namespace Quarrow::Local
