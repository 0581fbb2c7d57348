/*
 * Converts between the protocol's dates in epoch seconds and Instant, words the age of a date, and
 * puts calendar names into arrays that can be indexed.
 */
#include "config/DateTimes.h"

#include "config/LocalizedText.h"

#include <algorithm>
#include <chrono>

namespace VEXA::Config {

using Quarrow::Instant;
using namespace std::chrono;

Instant ToDateTime(const DateTimeUTC& date) {
    // The limits are cast to seconds so that clamping comes before the conversion to Instant: a
    // date beyond its range becomes the nearest limit.
    constexpr auto first = time_point_cast<seconds>(Quarrow::MinInstant);
    constexpr auto last = time_point_cast<seconds>(Quarrow::MaxInstant);
    return std::clamp(sys_seconds(seconds(date.epochSeconds)), first, last);
}

DateTimeUTC FromDateTime(Instant time) {
    return DateTimeUTC(duration_cast<seconds>(time.time_since_epoch()).count());
}

// Gives the age in its largest unit, rounded down: 90 minutes are "1h". Years count as 365 days
// but start at 366, so 365 days are still "365d" and 730 are "2y". Anything under a minute, or a
// date after now, gives "1m".
std::string DateUnitSinceNow(const DateTimeUTC& date, Instant now) {
    const auto age = now - ToDateTime(date);
    const auto wholeDays = duration_cast<days>(age).count();
    if (wholeDays >= 366)
        return std::to_string(wholeDays / 365) + "y";
    if (wholeDays >= 1)
        return std::to_string(wholeDays) + "d";
    if (age >= hours(1))
        return std::to_string(duration_cast<hours>(age).count()) + "h";
    if (age >= minutes(1))
        return std::to_string(duration_cast<minutes>(age).count()) + "m";
    return "1m";
}

// Sunday has index 0 and Saturday 6, the same numbering as std::chrono::weekday::c_encoding.
std::array<Text, 7> GetNameArray(const WeekdayNames& names) {
    return {LocalizedValue(names.sunday),    LocalizedValue(names.monday),   LocalizedValue(names.tuesday),
            LocalizedValue(names.wednesday), LocalizedValue(names.thursday), LocalizedValue(names.friday),
            LocalizedValue(names.saturday)};
}

// January has index 0, so a month's number must be lowered by one; meton follows December at index
// 12.
std::array<Text, 13> GetNameArray(const MonthNames& names) {
    return {LocalizedValue(names.january), LocalizedValue(names.february), LocalizedValue(names.march),
            LocalizedValue(names.april),   LocalizedValue(names.may),      LocalizedValue(names.june),
            LocalizedValue(names.july),    LocalizedValue(names.august),   LocalizedValue(names.september),
            LocalizedValue(names.october), LocalizedValue(names.november), LocalizedValue(names.december),
            LocalizedValue(names.meton)};
}

} // namespace VEXA::Config
