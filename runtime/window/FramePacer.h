// Keeps the frame rate down to a limit, even if the display doesn't.
#pragma once

#include "base/Instant.h"

#include <algorithm>

namespace Quarrow::Runtime {

class FramePacer {
public:
    /// Returns how long to wait at the end of a frame. The frame after a late one makes up for it, but not for a long
    /// stall. The pace is slightly too fast, so that a display with about this refresh rate sets it.
    Ticks Wait(Ticks now, int framesPerSecond) {
        const Ticks period = Ticks(std::chrono::milliseconds(997)) / framesPerSecond;
        due = std::max(due + period, now - period / 2);
        return std::max(due - now, Ticks());
    }

private:
    Ticks due{};
};

} // namespace Quarrow::Runtime
