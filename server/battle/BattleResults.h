// Applies what a battle reports at its end: it brings its players points in the season, and counts in their profiles.
#pragma once

#include "protocol/protocol_realtime.h"
#include "server/World.h"

namespace Quarrow::Local {

/// Returns where the players now are on the season's leaderboard. The winner's position in a battle is 0 and earns as
/// many points as there were players at the start; each further position earns one less. Bots are passed over.
///
/// A player's result in a game session counts once. When it comes again, the reply is the same as before. Throws when
/// the results can't be written, and then none of them counts.
Protocol::RealTime::UpdatePlayerResultResponse
ApplyPlayerResults(World& world, const Protocol::RealTime::UpdatePlayerResultRequest& request, int playersAtStart);

/// Keeps the record of a battle or a cup that is over. When it comes again, the first one stays. Only the latest
/// matches are kept, and the results of their players.
Protocol::RealTime::UpdateGameResultResponse
ApplyGameResult(World& world, const Protocol::RealTime::UpdateGameResultRequest& request);

} // namespace Quarrow::Local
