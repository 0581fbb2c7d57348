// Who has how many points in a season of battles, and who is ahead of whom.
#pragma once

#include "base/Instant.h"
#include "server/Accounts.h"

namespace Quarrow::Local {

/// One run of a season. Its points are counted on their own.
struct Season {
    std::string board; // the id of its leaderboard
    Instant start, end;
};

/// The season at that time. A battle always brings points: between seasons, each day counts as one, whose leaderboard
/// has an empty id.
Season SeasonAt(const Config::Data& config, Instant time);

/// The rankings of a season are loaded when somebody asks for one of them. From then on they are kept in order.
class Standings {
public:
    struct Standing {
        std::string gamerId;
        std::int64_t points;
        std::int64_t reached; // of equal points, the lower number ranks first

        auto Order() const { return std::pair(-points, reached); }
    };
    /// Best first.
    using Ranking = std::vector<Standing>;

    Standings(Database& database, Accounts& accounts);

    void Add(const Season& season, const Account& account, std::int64_t points);
    /// None before the player's first points.
    std::optional<Standing> Of(const Season& season, const Account& account) const;
    /// The players in the same place as this one, but for those who are banned. The view decides whether the place is a
    /// city, a country or the world. The reference is valid until the next change.
    const Ranking& Among(const Season& season, Config::LeaderboardViewType view, const Account& account);
    /// Counted from 0. For those who aren't in the ranking, it is the position that they would have.
    static int PositionIn(const Ranking& ranking, const Standing& standing);

private:
    using SeasonKey = std::pair<std::string, std::int64_t>; // the leaderboard's id and the start
    using Rankings = std::map<std::string, Ranking>;        // by place

    static SeasonKey KeyOf(const Season& season);
    Rankings Load(const SeasonKey& season) const;

    Database& database;
    std::map<SeasonKey, Rankings> loaded;
};

} // namespace Quarrow::Local
