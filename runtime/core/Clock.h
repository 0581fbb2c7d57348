// The one source of all time.
#pragma once

#include "base/Instant.h"

namespace Quarrow::Runtime {

/// May be read from any thread.
class Clock {
public:
    virtual ~Clock() = default;
    /// Since some fixed moment; never runs backwards.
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
