// Tells the players of a match apart: this client's own, persons and bots.
#pragma once

#include "protocol/profile.h"
#include "protocol/protocol_realtime.h"

namespace VEXA::Protocol::RealTime {

/// Whether the profile belongs to this player.
bool IsLocalPlayer(const RealTimePlayer& player, const Profile::Player& profile);
bool IsBot(const RealTimePlayer& player);

} // namespace VEXA::Protocol::RealTime
