// A countdown label that tells when it is over, and then rests until it is set up again.
#pragma once

#include "app/time/CountdownTimerDisplay.h"

namespace Quarrow::Vexa {

class CountdownTimerDisplayWithText : public CountdownTimerDisplay {
public:
    /// Once for each countdown: when it reaches zero, or is reset before that. A handler may set up the next one.
    Event<> OnExpireTimer;

    void SetupWithTargetDateTime(Instant target) override;
    Ticks RemainingTimeSpan() const { return timer.GetRemainingTimeSpan(); }

protected:
    void OnShown() override;
};

} // namespace Quarrow::Vexa
