// Tells the winners of a cup's prizes how to claim them.
#pragma once

#include "server/World.h"
#include "server/cup/Cups.h"

namespace Quarrow::Local {

/// Puts a message into the inbox of each player for each prize, where the latest 200 messages stay. Throws when they
/// can't be written, and then nobody gets one.
void HandOutPrizes(World& world, const Cup& cup, const Protocol::RealTime::ZentideUpdatePrizeDrawPoolRequest& won);

} // namespace Quarrow::Local
