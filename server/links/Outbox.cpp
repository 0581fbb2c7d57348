/*
 * Stamps messages with the time of queueing and keeps them in call order until Take empties the
 * queue.
 */
#include "server/links/Outbox.h"

#include "config/DateTimes.h"

namespace Quarrow::Local {

void Outbox::Send(std::vector<LinkId> links, RealTime::ServerMessage message) {
    message.timestamp = VEXA::Config::FromDateTime(now());
    outgoing.push_back({std::move(links), std::move(message)});
}

void Outbox::Refuse(LinkId link, RealTime::RealTimeErrorReason reason, std::string details) {
    RealTime::ServerMessage message;
    message.error = RealTime::RealTimeError(reason, std::move(details));
    Send(link, std::move(message));
    // Send has just appended this message, so back() is the refusal itself.
    outgoing.back().closes = true;
}

} // namespace Quarrow::Local
