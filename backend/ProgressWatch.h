// A time-out for transfers that make no progress. As long as there is progress, a transfer may take any time.
#pragma once

#include "base/StandstillWatch.h"
#include "runtime/core/Time.h"

#include <utility>

namespace Quarrow::Vexa {

class ProgressWatch {
public:
    /// The time-out is in real seconds. It starts anew whenever there is progress, and when the game has stood still.
    explicit ProgressWatch(double timeout) : timeout(timeout) {}

    /// Must be called once a frame.
    bool HasStalled(double progress) {
        const bool hasStoodStill = standstill.HasStoodStill(Runtime::Time::Monotonic());
        if (std::exchange(lastProgress, progress) != progress || hasStoodStill)
            lastChange = Runtime::Time::RealNow();
        return Runtime::Time::RealNow() > lastChange + timeout;
    }

private:
    double timeout;
    StandstillWatch standstill;
    double lastProgress = 0, lastChange = Runtime::Time::RealNow();
};

} // namespace Quarrow::Vexa
