// Messages of the size that they have in the game, to measure with.
#pragma once

#include "protocol/profile.h"
#include "protocol/protocol_realtime.h"

namespace VEXA {

/// With all its parts and a full inbox.
Profile::Player MakePlayer();
/// What the client sends at once in a quick moment of a battle: inputs by touch, each with the finger's way.
Protocol::RealTime::ClientMessage MakeBattleBatch();

} // namespace VEXA
