/*
 * Builds a client event from its type, the given time and an id: the provider's next number, or -1
 * without a provider.
 */
#include "realtime/ClientMessagePayload.h"

namespace VEXA::Protocol::RealTime {

ClientMessagePayload CreateClientMessagePayload(ClientEventType eventType, Config::DateTimeUTC now,
                                                Quarrow::Vexa::IConnectionMessageIdProvider* messageIdProvider) {
    return {eventType, now, messageIdProvider ? messageIdProvider->NextPayloadId() : -1};
}

} // namespace VEXA::Protocol::RealTime
