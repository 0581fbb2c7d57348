// Applies what a cup reports at its end: it counts in the profiles of those who have played, and its winners are kept
// for the rankings.
#pragma once

#include "server/World.h"
#include "server/cup/Cups.h"

namespace Quarrow::Local {

/// `ranking` has all players in the order of their results. Bots are passed over. A player's result counts once, even
/// if it comes again. Throws when the results can't be written, and then none of them counts.
void ApplyCupResults(World& world, const Cup& cup, const Protocol::RealTime::UpdatePlayerResultRequest& results,
                     const Cups::Rows& ranking);

/// The best first. None before the first cup.
Cups::Rows WinnersOfLatestCup(Database& database);

} // namespace Quarrow::Local
