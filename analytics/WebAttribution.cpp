/*
 * Queues events as JSON texts and posts them one by one from a single routine, which SendEvent
 * starts when none is running. Key and secret must be set before Initialize, which joins them into
 * the header.
 */
#include "analytics/WebAttribution.h"

#include "app/log/L.h"
#include "backend/Constants.h"
#include "base/Base64.h"
#include "runtime/device/Codes.h"
#include "runtime/device/WebRequest.h"

#include <nlohmann/json.hpp>

namespace Quarrow::Analytics {

using namespace Vexa;

void WebAttribution::Initialize() {
    authorization = "Basic " + ToBase64(apiKey + ":" + apiSecret);
}

void WebAttribution::SendEvent(const std::string& name, const Attributes& attributes) {
    using Json = nlohmann::ordered_json;
    if (Constants::AttributionUrl().empty())
        return;
    Json event{{"event", name}};
    for (const auto& [key, value] : attributes)
        event["attributes"][key] = value;
    // Malformed UTF-8 is replaced, because dump would otherwise throw.
    pending.push_back(event.dump(-1, ' ', false, Json::error_handler_t::replace));
    if (!sending.IsRunning())
        sending = StartRoutine(SendPending());
}

Routine WebAttribution::SendPending() {
    constexpr std::size_t mostReplyBytes = 64 << 10; // nobody reads it
    // The front stays queued while its request runs. Events added meanwhile are picked up by this
    // same loop.
    for (; !pending.empty(); pending.pop_front()) {
        const WebRequest request =
            WebRequest::Send({Constants::AttributionUrl(),
                              {{"Authorization", authorization}, {"Content-Type", "application/json"}},
                              pending.front(),
                              mostReplyBytes});
        co_await request;
        if (!request.Error().empty())
            L::Class("An event is lost: " + request.Error());
    }
}

} // namespace Quarrow::Analytics
