// Computes the prizes of the live tournaments.
#pragma once

#include "protocol/config.h"

#include <algorithm>
#include <cstdint>

namespace VEXA::Config {

/// The sum that all winners of all prizes of the set get. Throws when it exceeds 32 bits or a prize is missing.
std::int32_t CalculateTotalAmount(const PrizeDrawSet& set, const Data& data);

/// How many of the first places win a prize for the top of the leaderboard.
inline std::int32_t WinningPlaces(const PrizeDraw& prize) {
    return std::min(prize.value, prize.maxWinners);
}

} // namespace VEXA::Config
