// Finds the running season of the battle mode.
#pragma once

#include "base/Instant.h"
#include "protocol/config.h"

#include <string>

namespace VEXA::Config {

/// The first season whose event is in its Main phase, or null.
const VantorSeason* GetFirstActiveVantorSeason(const Data& data, Quarrow::Instant serverNow);
/// The id of the season's leaderboard, or empty when no season is active.
std::string GetFirstActiveVantorSeasonLeaderboardId(const Data& data, Quarrow::Instant serverNow);

} // namespace VEXA::Config
