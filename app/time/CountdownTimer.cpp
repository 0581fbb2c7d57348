/*
 * Measures the time left to a target while leaving out pauses. A pause stores its beginning, and
 * resuming adds its length to a total.
 */
#include "app/time/CountdownTimer.h"

#include "backend/ServerTimeManager.h"

namespace Quarrow::Vexa {

void CountdownTimer::SetupWithTargetDateTime(Instant target) {
    Reset();
    hasSetup = true;
    targetTimeUTC = target;
}

void CountdownTimer::PauseTimer() {
    // A second pause in a row keeps the first beginning.
    if (!pauseBeginTime)
        pauseBeginTime = ServerTimeManager::GetUTC();
}

void CountdownTimer::ResumeTimer() {
    if (const std::optional<Instant> begin = std::exchange(pauseBeginTime, std::nullopt))
        pauseElapsed += ServerTimeManager::GetUTC() - *begin;
}

Ticks CountdownTimer::GetRemainingTimeSpan() const {
    const Instant now = ServerTimeManager::GetUTC();
    // A correction of the clock can make a pause end before it began.
    const Ticks paused = std::max(pauseElapsed + (now - pauseBeginTime.value_or(now)), Ticks::zero());
    // With a target of 100 and a pause from 40 to 50, the time left at 60 is 100 - (60 - 10) = 50.
    return targetTimeUTC - (now - paused);
}

} // namespace Quarrow::Vexa
