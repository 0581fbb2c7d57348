// A time-out for transfers that make no progress. As long as there is progress, a transfer may take any time.
#pragma once

#include "runtime/core/Time.h"

#include <utility>

namespace Quarrow::Vexa {

class ProgressWatch {
public:
    /// The time-out is in real seconds, and starts anew whenever there is progress.
    explicit ProgressWatch(double timeout) : timeout(timeout) {}

    /// Must be called once a frame.
    bool HasStalled(double progress) {
        if (std::exchange(lastProgress, progress) != progress)
            lastChange = Runtime::Time::RealNow();
        return Runtime::Time::RealNow() > lastChange + timeout;
    }

private:
    double timeout;
    double lastProgress = 0, lastChange = Runtime::Time::RealNow();
};

} // namespace Quarrow::Vexa
