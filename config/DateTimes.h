// Converts the dates of the configuration's records, and reads its names of weekdays and months.
#pragma once

#include "base/Instant.h"
#include "protocol/config.h"

#include <array>
#include <string>

namespace VEXA::Config {

/// Limits the time to the years 1 to 9999.
Quarrow::Instant ToDateTime(const DateTimeUTC& date);
/// Rounds to a whole second, toward 1970.
DateTimeUTC FromDateTime(Quarrow::Instant time);

/// The age of the date in the largest unit that fits, such as "5d". It is at least "1m".
std::string DateUnitSinceNow(const DateTimeUTC& date, Quarrow::Instant now);

/// The names from Sunday to Saturday, in the player's language.
std::array<Text, 7> GetNameArray(const WeekdayNames& names);
/// The names of the twelve months, and of the thirteenth that some calendars have.
std::array<Text, 13> GetNameArray(const MonthNames& names);

} // namespace VEXA::Config
