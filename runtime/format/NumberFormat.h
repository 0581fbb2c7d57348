// Formats numbers as text. Halves are rounded away from zero. A double has 15 significant digits, and a float 7.
//
//     (none), G, G5     the general form: 3.25, 12, 1E+15; R with all the digits that it takes to read it back
//     N0, F2, C, P1     with groups, without, as money, as percent; two decimals unless a number follows
//     E3                1.235E+003
//     D2, X4            whole numbers only, decimal and hexadecimal, with at least so many digits
//     #,##0.0#          a pattern: 0 is a digit, # a digit that isn't a needless zero. A comma between digits makes
//                       groups, and one behind them divides by 1000. % multiplies by 100. Everything else is copied,
//                       and so is any text in quotes or behind \. After a ";" comes the pattern for negative numbers,
//                       and after another the one for zero
//     +, +k, +#,##0.00  shortened to thousands, millions and so on, and never rounded up: 1.9k. A letter of "kmbtpez"
//                       names the largest step, and a pattern the digits
//     +.                the same with a decimal in every shortened number: 31.0k, but 850
//     %                 the same as #,##0.##%
#pragma once

#include "runtime/format/Culture.h"
#include "runtime/format/FormatException.h"

#include <cstdint>
#include <variant>

namespace Quarrow::Runtime {

using Number = std::variant<std::int64_t, std::uint64_t, float, double>;

/// Throws a FormatException for an unknown letter, and for D and X with a float or a double.
std::string FormatNumber(Number number, std::string_view format, const Culture& culture);

} // namespace Quarrow::Runtime
