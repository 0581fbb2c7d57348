// Dates and times of day as text. An instant is written as it is: Time::ToLocal makes it a local one first.
//
//     d dd ddd dddd     the day's number, with two digits, its short and its full name
//     M MM MMM MMMM     the same for the month          y yy yyyy     the year
//     h hh H HH         the hour of 12 and of 24        m mm s ss     minutes and seconds
//     f to fffffff      parts of the second             t tt          the designator's first letter, and all of it
//     : /               the culture's separators
//
// Everything else, and whatever is in quotes or behind \, stands for itself. A lone letter is a pattern like any other,
// so "d" is the day's number. But "O" is 2026-03-07T18:05:09.1234567Z in every culture, and no pattern at all is the
// culture's short date and time.
#pragma once

#include "base/Instant.h"
#include "runtime/format/Culture.h"
#include "runtime/format/FormatException.h"

#include <optional>

namespace Quarrow::Runtime {

std::string FormatDate(Instant time, std::string_view pattern, const Culture& culture);
/// Reads what the pattern "O" wrote. None for anything else.
std::optional<Instant> ParseRoundTripDate(std::string_view text);

} // namespace Quarrow::Runtime
