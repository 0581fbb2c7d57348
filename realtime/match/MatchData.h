// The match that the player has joined.
#pragma once

#include "realtime/connection/IRealTimeServerConnection.h"

namespace Quarrow::Vexa {

struct RoomConfig {
    std::string roomId; // the address of the game server
    std::int32_t engineSeed = 0;
    std::int32_t maxPlayers = 0;
};

struct MatchData {
    Ref<IRealTimeServerConnection> realTimeServerConnection;
    RoomConfig roomConfig;
};

} // namespace Quarrow::Vexa
