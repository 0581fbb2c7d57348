// Ranks the players by their best solo game in a stretch of time.
#pragma once

#include "protocol/protocol_leaderboard.h"
#include "server/World.h"

namespace Quarrow::Local {

class Leaderboard {
public:
    static constexpr int pageSize = 50;

    /// The end doesn't belong to it.
    struct Period {
        Instant start, end;
    };

    /// Of those who share with the viewer what the view compares. Banned players are left out. Of equal scores the
    /// earlier ranks first.
    Leaderboard(const World& world, const Account& viewer, std::string id, Period period,
                Config::LeaderboardViewType view);

    /// The first when the viewer isn't on the board.
    int ViewersPage() const { return viewersPosition.value_or(0) / pageSize; }
    /// Counted from 0. One that doesn't exist has no rows.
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
