// The moments, ages and calendar names of the configuration's records.
#pragma once

#include "base/Instant.h"
#include "protocol/config.h"

#include <array>
#include <string>

namespace VEXA::Config {

/// Moments before the year 1 and after the year 9999 become the first and the last of those years.
Quarrow::Instant ToDateTime(const DateTimeUTC& date);
/// Drops the fraction of the second, toward 1970.
DateTimeUTC FromDateTime(Quarrow::Instant time);

/// How long ago it was, in the largest unit that fits: "5d". At least "1m".
std::string DateUnitSinceNow(const DateTimeUTC& date, Quarrow::Instant now);

/// From Sunday to Saturday, in the player's language.
std::array<Text, 7> GetNameArray(const WeekdayNames& names);
/// The twelve months, and the thirteenth of the calendars that have one.
std::array<Text, 13> GetNameArray(const MonthNames& names);

} // namespace VEXA::Config
