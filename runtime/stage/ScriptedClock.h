// A clock that moves only when a test says so.
#pragma once

#include "runtime/core/Clock.h"

#include <atomic>

namespace Quarrow::Testing {

class ScriptedClock final : public Runtime::Clock {
public:
    Ticks Monotonic() const override { return passed; }
    Instant Utc() const override { return utcAtStart.load() + Monotonic(); }
    std::chrono::seconds UtcOffset(Instant) const override { return utcOffset; }

    void Advance(double seconds) {
        passed = Monotonic() + std::chrono::round<Ticks>(std::chrono::duration<double>(seconds));
    }
    /// Sets the calendar, as the device's user can. The monotonic time doesn't change.
    void SetUtc(Instant now) { utcAtStart = now - Monotonic(); }
    void SetUtcOffset(std::chrono::seconds offset) { utcOffset = offset; }

private:
    std::atomic<Ticks> passed{};
    std::atomic<Instant> utcAtStart{std::chrono::sys_days(std::chrono::year(2027) / 1 / 4)};
    std::atomic<std::chrono::seconds> utcOffset{};
};

} // namespace Quarrow::Testing
