// The prizes of the live tournaments.
#pragma once

#include "protocol/config.h"

#include <cstdint>

namespace VEXA::Config {

/// What all winners of all prizes of the set get together. Throws when the total is beyond 32 bits or a prize is
/// missing.
std::int32_t CalculateTotalAmount(const PrizeDrawSet& set, const Data& data);

} // namespace VEXA::Config
