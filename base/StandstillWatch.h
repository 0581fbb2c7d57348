// Notices when the program itself has stood still, for example because the machine was asleep.
#pragma once

#include "base/Instant.h"

#include <utility>

namespace Quarrow {

/// Whoever measures the silence of others asks it, since nobody can be heard during a standstill.
class StandstillWatch {
public:
    /// Whether more than a second has passed since the last call. Of several such pauses in a row only the first
    /// counts: a program that is always so slow still hears the others, and must notice when they are gone.
    bool HasStoodStill(Ticks now) {
        const bool isLate = now - std::exchange(lastCall, now) > std::chrono::seconds(1);
        return !std::exchange(wasLate, isLate) && isLate;
    }

private:
    Ticks lastCall = Ticks::max();
    bool wasLate = false;
};

} // namespace Quarrow
