/*
 * Walks the seasons in the order of their map and takes the first whose event is running.
 */
#include "config/VantorSeasons.h"

#include "config/EventWindows.h"

namespace VEXA::Config {

// The pointer leads into the configuration and is good only as long as that season stays there.
const VantorSeason* GetFirstActiveVantorSeason(const Data& data, Quarrow::Instant serverNow) {
    for (const auto& [id, season] : data.vantorSeasons)
        if (GetConfigEventInfo(data, serverNow, season.eventId, EventPhases::Main, false))
            return &season;
    return nullptr;
}

std::string GetFirstActiveVantorSeasonLeaderboardId(const Data& data, Quarrow::Instant serverNow) {
    const VantorSeason* season = GetFirstActiveVantorSeason(data, serverNow);
    return season ? season->leaderboardId : "";
}

} // namespace VEXA::Config
