/*
 * Keeps copies of the season that is running and of its leaderboard. The constructor fills them,
 * and later refreshes compare the season's id and the configuration's revision before replacing
 * them. The two pointers change together: both are set, or both are null.
 */
#include "ui/screens/rankings/UILeaderboardModel.h"

#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "config/VantorSeasons.h"

namespace Quarrow::Vexa {

UILeaderboardModel::UILeaderboardModel(std::string assetId) : UIModel(std::move(assetId)) {
    RefreshActiveVantorSeason();
}

void UILeaderboardModel::RefreshActiveVantorSeason() {
    const Config::Data& data = ConfigManager::Active();
    const Config::VantorSeason* season = GetFirstActiveVantorSeason(data, ServerTimeManager::GetUTC());
    const Config::Leaderboard* board = season ? data.leaderboards.Find(season->leaderboardId) : nullptr;
    if (!board) {
        currentActiveVantorSeason = nullptr;
        currentActiveVantorLeaderboard = nullptr;
        return;
    }
    const bool isKnown =
        currentActiveVantorSeason && currentActiveVantorSeason->vantorSeasonId == season->vantorSeasonId;
    // The exchange stores the new revision in any case. If 7 was stored and 8 is current, both
    // copies are made anew, even for the same season.
    if (std::exchange(configuration, ConfigManager::Rev()) == ConfigManager::Rev() && isKnown)
        return;
    currentActiveVantorSeason = std::make_shared<Config::VantorSeason>(*season);
    currentActiveVantorLeaderboard = std::make_shared<Config::Leaderboard>(*board);
}

} // namespace Quarrow::Vexa
