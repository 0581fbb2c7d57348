/*
 * Builds the faults that the switchboard applies. A factory fills one field: a reply that takes
 * the place of the server's, a function that alters the server's reply, or the flag for a stall.
 * The faults for headers, bodies and cut-offs go through Change, which leaves out the request that
 * Answer needs.
 */
#include "server/web/Fault.h"

#include "server/web/Envelope.h"

namespace Quarrow::Local {

Fault Fault::Maintenance(std::string body) {
    return {.instead = Reply{418, {{"Content-Type", "application/json"}}, std::move(body)}};
}

Fault Fault::Refusal(Protocol::Error error) {
    // Tiny is used whatever the encoding of the request.
    return {.instead = ErrorReply(error, VEXA::Encoding::Tiny)};
}

Fault Fault::Refusal(ErrorReason reason, std::string details) {
    // Inside the class this name means the two functions, not the struct in Envelope.h, so the
    // overload above is called.
    return Refusal(Protocol::Error(reason, std::move(details)));
}

Fault Fault::Status(int status, std::string body) {
    return {.instead = TextReply(status, std::move(body))};
}

Fault Fault::Stall() {
    return {.stalls = true};
}

Fault Fault::BrokenBody() {
    return Body(std::string(16, '\xff'));
}

Fault Fault::CutOff() {
    return Change([](Reply& reply) { reply.isCutOff = true; });
}

Fault Fault::Header(std::string name, std::optional<std::string> value) {
    return Change([name = std::move(name), value = std::move(value)](Reply& reply) {
        if (value)
            reply.headers[name] = *value;
        else
            reply.headers.erase(name);
    });
}

Fault Fault::Body(std::string body) {
    // The text is copied and not moved, because one fault can change many replies.
    return Change([body = std::move(body)](Reply& reply) { reply.body = body; });
}

Fault Fault::Answer(std::function<std::string(const Request&)> bodyFor) {
    return {.change = [bodyFor = std::move(bodyFor)](const Request& request, Reply& reply) {
        reply.body = bodyFor(request);
    }};
}

Fault Fault::Change(std::function<void(Reply&)> change) {
    return {.change = [change = std::move(change)](const Request&, Reply& reply) { change(reply); }};
}

} // namespace Quarrow::Local
