// Notices when the program itself has stood still, for example because the machine was asleep.
#pragma once

#include "base/Instant.h"

#include <utility>

namespace Quarrow {

/// Whoever measures the silence of others asks it, since nobody can be heard during a standstill.
class StandstillWatch {
public:
    /// Whether more than a second has passed since the last call.
    bool HasStoodStill(Ticks now) { return now - std::exchange(lastCall, now) > std::chrono::seconds(1); }

private:
    Ticks lastCall = Ticks::max();
};

} // namespace Quarrow
