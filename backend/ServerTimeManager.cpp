/*
 * Turns the times that the server sends into offsets from the device's clock, and sets the
 * server's clock from their mean. Times in seconds are converted and take the same path.
 */
#include "backend/ServerTimeManager.h"

#include <algorithm>
#include <numeric>

namespace Quarrow::Vexa {

namespace {

using Milliseconds = std::chrono::milliseconds;

/// So many units since 1970, or the nearest number of them that is still a date.
template <class Unit>
Unit WithinCalendar(std::int64_t count) {
    // The limits are rounded inwards, so that a clamped count in a coarse unit still lies within
    // the calendar.
    return std::clamp(Unit(count), std::chrono::ceil<Unit>(MinInstant.time_since_epoch()),
                      std::chrono::floor<Unit>(MaxInstant.time_since_epoch()));
}

} // namespace

void ServerTimeManager::SetServerTimeSeconds(std::int64_t seconds, bool timeTravel) {
    // The clamp comes before the conversion, because a huge count of seconds could overflow when
    // multiplied by 1000.
    SetServerTime(Milliseconds(WithinCalendar<std::chrono::seconds>(seconds)).count(), timeTravel);
}

void ServerTimeManager::SetServerTime(std::int64_t milliseconds, bool timeTravel) {
    const bool travelChanged = std::exchange(globalTimeTravel, timeTravel) != timeTravel;
    // Offsets from before the change would pull the mean to a point between two different clocks.
    if (travelChanged)
        ResetSamples();

    samples[sampleIndex] = FromEpoch(milliseconds) - Time::DeviceUtc();
    // The count stops at three while the index wraps. The fourth sample overwrites the first, and
    // the mean then covers the second, third and fourth.
    sampleCount = std::max(sampleCount, sampleIndex + 1);
    sampleIndex = (sampleIndex + 1) % int(samples.size());
    const auto mean = std::accumulate(samples.begin(), samples.begin() + sampleCount, Offset()) / sampleCount;
    Time::SetServerOffset(std::chrono::round<Milliseconds>(mean));

    if (travelChanged)
        OnGlobalTimeTravelChanged();
}

Instant ServerTimeManager::FromEpoch(std::int64_t milliseconds) {
    return Instant(WithinCalendar<Milliseconds>(milliseconds));
}

std::int64_t ServerTimeManager::ConverToUnixSeconds(Instant utc) {
    return std::chrono::floor<std::chrono::seconds>(utc.time_since_epoch()).count();
}

} // namespace Quarrow::Vexa
