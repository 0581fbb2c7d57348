// The leaderboard of a season, as one of its players sees it.
#pragma once

#include "protocol/protocol_leaderboard.h"
#include "server/World.h"

namespace Quarrow::Local {

class Leaderboard {
public:
    static constexpr int pageSize = 50;

    /// For use at once, before the next change of the standings.
    Leaderboard(World& world, const Account& viewer, Season season, Config::LeaderboardViewType view);

    /// The page with the viewer, or the first one if the viewer isn't ranked.
    Protocol::Leaderboard::LeaderboardFetchResponse ViewersPage() const;
    /// Pages are counted from 0. A page that doesn't exist has no rows.
    Protocol::Leaderboard::LeaderboardFetchResponse Page(int number) const;
    /// Only the first place and the viewer.
    Protocol::Leaderboard::LeaderboardFetchResponse Summary() const;

private:
    Protocol::Leaderboard::LeaderboardFetchResponse WithoutRows() const;
    Protocol::Leaderboard::LeaderboardPositionInfo Row(int position, const Standing& standing) const;

    const World& world;
    const Season season;
    const bool isClosed;
    const Ranking ranking;
    /// None if the viewer isn't ranked.
    std::optional<Protocol::Leaderboard::LeaderboardPositionInfo> viewersRow;
};

} // namespace Quarrow::Local
