// Making the events that the client sends to the game server.
#pragma once

#include "protocol/protocol_realtime.h"
#include "realtime/IConnectionMessageIdProvider.h"

namespace VEXA::Protocol::RealTime {

/// An event of this moment by the device's clock. Only Play events come with a provider, since only they are numbered.
ClientMessagePayload CreateClientMessagePayload(ClientEventType eventType, Config::DateTimeUTC now,
                                                Quarrow::Vexa::IConnectionMessageIdProvider* messageIdProvider = {});

} // namespace VEXA::Protocol::RealTime
