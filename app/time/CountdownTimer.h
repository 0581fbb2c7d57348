// A countdown to a moment on the server's clock. Pauses postpone that moment.
#pragma once

#include "base/Instant.h"

#include <optional>

namespace Quarrow::Vexa {

class CountdownTimer {
public:
    /// Starts a new countdown, without the pauses of the last one.
    void SetupWithTargetDateTime(Instant target);
    void PauseTimer();
    void ResumeTimer();
    void Reset() { *this = {}; }

    bool HasSetup() const { return hasSetup; }
    bool HasLapsed() const { return hasSetup && GetRemainingTimeSpan() <= Ticks::zero(); }
    /// The remaining time. It is negative once the countdown is over.
    Ticks GetRemainingTimeSpan() const;

private:
    bool hasSetup = false;
    Instant targetTimeUTC = MinInstant;
    Ticks pauseElapsed{};
    std::optional<Instant> pauseBeginTime; // set while the countdown is paused
};

} // namespace Quarrow::Vexa
