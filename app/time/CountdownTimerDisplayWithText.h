// A countdown label that raises an event at the end. It is then disabled until the next countdown is set up.
#pragma once

#include "app/time/CountdownTimerDisplay.h"

namespace Quarrow::Vexa {

class CountdownTimerDisplayWithText : public CountdownTimerDisplay {
public:
    /// Raised once for each countdown, when it reaches zero or is reset before that. A handler may set up the next one.
    Event<> OnExpireTimer;

    void SetupWithTargetDateTime(Instant target) override;
    Ticks RemainingTimeSpan() const { return timer.GetRemainingTimeSpan(); }

protected:
    void OnShown() override;
};

} // namespace Quarrow::Vexa
