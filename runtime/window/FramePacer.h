// Keeps frames to a rate, whether or not the display does so too.
#pragma once

#include "base/Instant.h"

#include <algorithm>

namespace Quarrow::Runtime {

class FramePacer {
public:
    /// How long to wait at the end of a frame. A late frame is made up for by the next, a stall is not. The pace is a
    /// trifle quick, so that a display of about this rate is the one that sets it.
    Ticks Wait(Ticks now, int framesPerSecond) {
        const Ticks period = Ticks(std::chrono::milliseconds(997)) / framesPerSecond;
        due = std::max(due + period, now - period / 2);
        return std::max(due - now, Ticks());
    }

private:
    Ticks due{};
};

} // namespace Quarrow::Runtime
