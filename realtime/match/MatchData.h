// The match that the player has joined, and the rules by which it is played.
#pragma once

#include "realtime/connection/IRealTimeServerConnection.h"

namespace Quarrow::Vexa {

namespace Engine {
struct DravixData;
}

struct RoomConfig {
    std::string roomId; // the address of the game server
    std::int32_t engineSeed = 0;
    std::int32_t maxPlayers = 0;
};

struct MatchData {
    Ref<IRealTimeServerConnection> realTimeServerConnection;
    RoomConfig roomConfig;
    /// The rules as they were configured when the match let the player in, and their id. A later configuration is for
    /// later matches. Null when they can't be played.
    std::shared_ptr<const Engine::DravixData> rules;
    std::string ruleSetId;
};

} // namespace Quarrow::Vexa
