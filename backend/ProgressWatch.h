// The time-out of a transfer: it may take as long as it likes, but not stand still.
#pragma once

#include "runtime/core/Time.h"

#include <utility>

namespace Quarrow::Vexa {

class ProgressWatch {
public:
    /// In real seconds, which count from now and anew from each change.
    explicit ProgressWatch(double timeout) : timeout(timeout) {}

    /// To be asked once a frame.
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
