// Telling this client's player from the others of a match.
#pragma once

#include "protocol/profile.h"
#include "protocol/protocol_realtime.h"

namespace VEXA::Protocol::RealTime {

/// Whether the profile is this player's.
bool IsLocalPlayer(const RealTimePlayer& player, const Profile::Player& profile);

} // namespace VEXA::Protocol::RealTime
