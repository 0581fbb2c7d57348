// The source of all time: the system's clock, or a test's.
#pragma once

#include "base/Instant.h"

namespace Quarrow::Runtime {

/// Any thread may read a clock.
class Clock {
public:
    virtual ~Clock() = default;
    /// The time since some fixed moment. It never runs backwards.
    virtual Ticks Monotonic() const = 0;
    /// The device's calendar, which its user may set to anything.
    virtual Instant Utc() const = 0;
    /// What the device's time zone adds to UTC at that moment.
    virtual std::chrono::seconds UtcOffset(Instant time) const = 0;
};

class SystemClock final : public Clock {
public:
    Ticks Monotonic() const override;
    Instant Utc() const override;
    std::chrono::seconds UtcOffset(Instant time) const override;
};

} // namespace Quarrow::Runtime
