// Tells this client's player from the others in a match.
#pragma once

#include "protocol/profile.h"
#include "protocol/protocol_realtime.h"

namespace VEXA::Protocol::RealTime {

/// Whether the profile belongs to this player.
bool IsLocalPlayer(const RealTimePlayer& player, const Profile::Player& profile);

} // namespace VEXA::Protocol::RealTime
