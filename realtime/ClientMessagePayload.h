// Makes the events that the client sends to the game server.
#pragma once

#include "protocol/protocol_realtime.h"
#include "realtime/IConnectionMessageIdProvider.h"

namespace VEXA::Protocol::RealTime {

/// Makes an event with the device's present time. Only Play events need a provider, because only they are numbered.
ClientMessagePayload CreateClientMessagePayload(ClientEventType eventType, Config::DateTimeUTC now,
                                                Quarrow::Vexa::IConnectionMessageIdProvider* messageIdProvider = {});

} // namespace VEXA::Protocol::RealTime
