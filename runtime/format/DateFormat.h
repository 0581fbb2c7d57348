// Formats dates and times of day as text. An instant is written as it is: for local time, call Time::ToLocal first.
//
//     d dd ddd dddd     the day's number, with two digits, its short and its full name
//     M MM MMM MMMM     the same for the month          y yy yyyy     the year
//     h hh H HH         the hour, up to 12 or up to 23  m mm s ss     minutes and seconds
//     f to fffffff      fractions of the second         t tt          the first letter of AM or PM, and all of it
//     : /               the culture's separators
//
// Everything else is copied, and so is any text in quotes or behind \. A single letter is a pattern like any other, so
// "d" is the day's number. There are two exceptions: "O" gives 2026-03-07T18:05:09.1234567Z in every culture, and an
// empty pattern gives the culture's short date and time.
#pragma once

#include "base/Instant.h"
#include "runtime/format/Culture.h"
#include "runtime/format/FormatException.h"

#include <optional>

namespace Quarrow::Runtime {

std::string FormatDate(Instant time, std::string_view pattern, const Culture& culture);
/// Reads text in the format of the pattern "O". Empty for any other text.
std::optional<Instant> ParseRoundTripDate(std::string_view text);

} // namespace Quarrow::Runtime
