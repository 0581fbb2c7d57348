// Points in UTC time, fine and wide enough for every date that the game's data holds.
#pragma once

#include <chrono>
#include <cstdint>

namespace Quarrow {

/// A tick is 100 nanoseconds, so that the years 1 to 9999 fit.
using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
using Instant = std::chrono::sys_time<Ticks>;

inline constexpr Instant MinInstant = std::chrono::sys_days(std::chrono::year(1) / 1 / 1);
inline constexpr Instant MaxInstant = Instant(std::chrono::sys_days(std::chrono::year(10000) / 1 / 1)) - Ticks(1);

} // namespace Quarrow
