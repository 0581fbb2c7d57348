// Ranks the players by their best solo game in a period.
#pragma once

#include "protocol/protocol_leaderboard.h"
#include "server/World.h"

namespace Quarrow::Local {

class Leaderboard {
public:
    static constexpr int pageSize = 50;

    /// The period includes its start, but not its end.
    struct Period {
        Instant start, end;
    };

    /// Ranks the players who are in the same place as the viewer; the view decides whether that is a city, a country or
    /// the world. Banned players are left out. Of equal scores, the earlier one ranks first.
    Leaderboard(const World& world, const Account& viewer, std::string id, Period period,
                Config::LeaderboardViewType view);

    /// The number of the page with the viewer, or of the first page if the viewer isn't ranked.
    int ViewersPage() const { return viewersPosition.value_or(0) / pageSize; }
    /// Pages are counted from 0. A page that doesn't exist has no rows.
    Protocol::Leaderboard::LeaderboardFetchResponse Page(int number) const;

private:
    struct Entry {
        const Account* account;
        const SoloResult* best;
    };

    Protocol::Leaderboard::LeaderboardPositionInfo Row(int position) const;

    std::string id;
    Period period;
    bool isClosed;
    std::vector<Entry> entries; // best first
    std::optional<int> viewersPosition;
};

} // namespace Quarrow::Local
