// Everything that the server stores about a player, and how it is written to a file.
#pragma once

#include "protocol/profile.h"
#include "server/Names.h"

#include <vector>

namespace Quarrow::Local {

struct SoloResult {
    std::string gameId;
    int score = 0, level = 0;
    std::int64_t time = 0; // the Unix time of the report, in seconds

    bool operator==(const SoloResult&) const = default;
};

struct Account {
    /// The profile always has basic info, preferences, analytics info, rate-us, location and tournament info.
    Profile::Player profile;
    std::vector<SoloResult> soloResults; // oldest first

    const std::string& GamerId() const { return profile.basicInfo->gamerId; }
    std::int64_t Revision() const { return profile.basicInfo->revision; }
    /// Adds a result. When there are too many, this drops the oldest that isn't the best of its day.
    void Add(SoloResult result);
};

/// The name of a player who hasn't chosen one yet.
inline constexpr char NoName[] = " ";

Account NewAccount(const Config::Data& config, Config::DateTimeUTC now);

/// These throw when a part that every profile has is missing.
std::string ToJson(const Account& account);
Account AccountFromJson(std::string_view text);

} // namespace Quarrow::Local
