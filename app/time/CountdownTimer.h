// Counts down to a moment on the server's clock. Pauses put that moment off.
#pragma once

#include "base/Instant.h"

#include <optional>

namespace Quarrow::Vexa {

class CountdownTimer {
public:
    /// Forgets all pauses.
    void SetupWithTargetDateTime(Instant target);
    void PauseTimer();
    void ResumeTimer();
    void Reset() { *this = {}; }

    bool HasSetup() const { return hasSetup; }
    bool HasLapsed() const { return hasSetup && GetRemainingTimeSpan() <= Ticks::zero(); }
    /// Negative once it is over.
    Ticks GetRemainingTimeSpan() const;

private:
    bool hasSetup = false;
    Instant targetTimeUTC = MinInstant;
    Ticks pauseElapsed{};
    std::optional<Instant> pauseBeginTime; // while it is paused
};

} // namespace Quarrow::Vexa
