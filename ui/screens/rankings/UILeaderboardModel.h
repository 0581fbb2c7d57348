// Tells the screen of the rankings which season is running.
#pragma once

#include "app/Names.h"
#include "app/views/UIModel.h"
#include "protocol/config.h"

namespace Quarrow::Vexa {

class UILeaderboardModel : public UIModel {
public:
    explicit UILeaderboardModel(std::string assetId = AssetIdOf(ViewModelID::UILeaderboardView));

    /// Follows a change of the season.
    void RefreshActiveVantorSeason();

    /// These are copies, which outlast the configuration. Both are null while no season is running.
    std::shared_ptr<const Config::VantorSeason> currentActiveVantorSeason;
    std::shared_ptr<const Config::Leaderboard> currentActiveVantorLeaderboard;

private:
    int configuration = -1; // the revision from which the copies come
};

} // namespace Quarrow::Vexa
