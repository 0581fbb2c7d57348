/*
 * Reads the standard clocks and rounds their times down to whole ticks.
 */
#include "runtime/core/Clock.h"

#include <ctime>

namespace Quarrow::Runtime {

Ticks SystemClock::Monotonic() const {
    return std::chrono::floor<Ticks>(std::chrono::steady_clock::now().time_since_epoch());
}

Instant SystemClock::Utc() const {
    return std::chrono::floor<Ticks>(std::chrono::system_clock::now());
}

std::chrono::seconds SystemClock::UtcOffset(Instant time) const {
    // Rounds down before 1970 too, so half a second before the epoch becomes -1, not 0.
    const std::time_t seconds = std::chrono::floor<std::chrono::seconds>(time).time_since_epoch().count();
    // If the conversion fails, the offset counts as zero.
    std::tm local{};
    return std::chrono::seconds(localtime_r(&seconds, &local) ? local.tm_gmtoff : 0);
}

} // namespace Quarrow::Runtime
