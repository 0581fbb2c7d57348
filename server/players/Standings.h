// Who has how many points in a season of battles, and who is ahead of whom.
#pragma once

#include "base/Instant.h"
#include "server/players/Accounts.h"
#include "server/players/Ranking.h"

#include <set>

namespace Quarrow::Local {

/// One run of a season. Its points are counted on their own.
struct Season {
    std::string board; // the id of its leaderboard
    Instant start, end;
};

/// The season at that time. A battle always brings points: between seasons, each day counts as one, whose leaderboard
/// has an empty id.
Season SeasonAt(const Config::Data& config, Instant time);

class Standings {
public:
    Standings(Database& database, Accounts& accounts);

    void Add(const Season& season, const Account& account, std::int64_t points);
    /// None before the player's first points.
    std::optional<Standing> Of(const Season& season, const Account& account) const;
    /// The players in the same place as this one, but for those who are banned. The view decides whether the place is a
    /// city, a country or the world.
    Ranking Among(const Season& season, Config::LeaderboardViewType view, const Account& account) const;

private:
    using SeasonKey = std::pair<std::string, std::int64_t>; // the leaderboard's id and the start
    using Places = std::set<std::string>;

    static SeasonKey KeyOf(const Season& season);
    /// The player leaves or enters the rankings of these places, in each season with points of theirs.
    void Move(const std::string& gamerId, const Places& from, const Places& to);
    std::optional<Standing> Of(const SeasonKey& season, const std::string& gamerId) const;
    std::int64_t IdOf(const SeasonKey& season, const std::string& place) const;
    Ranking RankingToChange(const SeasonKey& season, const std::string& place);

    Database& database;
};

} // namespace Quarrow::Local
