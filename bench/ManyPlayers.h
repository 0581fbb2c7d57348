// The data of a local server that many players use.
#pragma once

#include "server/World.h"

namespace Quarrow::Local {

/// The server's data in this folder, without the server.
std::unique_ptr<World> WorldIn(const std::filesystem::path& folder, std::function<Instant()> now);
/// The token with which a player signs in.
std::string DeviceOf(int player);
/// Adds the players. All have points in the season, many as many as others.
void AddPlayers(World& world, int players);

} // namespace Quarrow::Local
