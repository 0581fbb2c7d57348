#include "app/time/CountdownTimerDisplayWithText.h"

#include "runtime/scene/ComponentType.h"

namespace Quarrow::Vexa {

const Registered<CountdownTimerDisplayWithText> registeredCountdownTimerDisplayWithText;

void CountdownTimerDisplayWithText::SetupWithTargetDateTime(Instant target) {
    CountdownTimerDisplay::SetupWithTargetDateTime(target);
    SetEnabled(true);
}

void CountdownTimerDisplayWithText::OnShown() {
    if (lastDiff > Ticks::zero())
        return;
    lastDiff.reset(); // the next countdown ends too, even if it is over by just as much
    SetEnabled(false);
    OnExpireTimer();
}

} // namespace Quarrow::Vexa
