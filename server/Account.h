// All that the server keeps of one player, and its form in a file.
#pragma once

#include "protocol/profile.h"
#include "server/Names.h"

#include <vector>

namespace Quarrow::Local {

struct SoloResult {
    std::string gameId;
    int score = 0, level = 0;
    std::int64_t time = 0; // when it was reported, in seconds of Unix time

    bool operator==(const SoloResult&) const = default;
};

struct Account {
    /// Always has basic info, preferences, analytics info, rate-us, location and tournament info.
    Profile::Player profile;
    std::vector<SoloResult> soloResults; // oldest first

    const std::string& GamerId() const { return profile.basicInfo->gamerId; }
    std::int64_t Revision() const { return profile.basicInfo->revision; }
    /// Of more than a few hundred, the oldest goes that isn't the best of its day.
    void Add(SoloResult result);
};

/// Of a player who has yet to choose a name.
inline constexpr char NoName[] = " ";

Account NewAccount(const Config::Data& config, Config::DateTimeUTC now);

/// Both throw when a part that every profile has is missing.
std::string ToJson(const Account& account);
Account AccountFromJson(std::string_view text);

} // namespace Quarrow::Local
