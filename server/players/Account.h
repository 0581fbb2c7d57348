// What the server knows about a player.
#pragma once

#include "protocol/profile.h"
#include "server/Names.h"

namespace Quarrow::Local {

/// What decides on which leaderboards a player is.
struct Whereabouts {
    bool isBanned;
    std::string region, country, state, city;

    /// Players with the same text share the leaderboard of this view. It is empty for the whole world, which also
    /// stands for a place that isn't known.
    std::string PlaceIn(Config::LeaderboardViewType view) const;
    bool operator==(const Whereabouts&) const = default;
};

struct Account {
    /// It always has basic info, preferences, analytics info, rate-us, location and tournament info.
    Profile::Player profile;

    const std::string& GamerId() const { return profile.basicInfo->gamerId; }
    std::int64_t Revision() const { return profile.basicInfo->revision; }
    Local::Whereabouts Whereabouts() const;
};

/// The name of a player who hasn't chosen one yet.
inline constexpr char NoName[] = " ";

/// The avatars take turns, so that friends who are new can tell each other apart.
Account NewAccount(const Config::Data& config, Config::DateTimeUTC now, std::size_t earlierPlayers = 0);

} // namespace Quarrow::Local
