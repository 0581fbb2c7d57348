// Numbers as text. Halves round away from zero; a double counts with 15 digits and a float with 7.
//
//     (none), G, G5     the general form: 3.25, 12, 1E+15; R with all the digits that it takes to read it back
//     N0, F2, C, P1     with groups, without, as money, as percent; two decimals unless a number follows
//     E3                1.235E+003
//     D2, X4            whole numbers only, decimal and hexadecimal, with at least so many digits
//     #,##0.0#          a pattern: 0 is a digit, # a digit that isn't a needless zero. A comma between digits makes
//                       groups, one behind them divides by 1000; % multiplies by 100. Everything else, and whatever is
//                       in quotes or behind \, stands for itself. With ";", further patterns for negatives and zero
//     +, +k, +#,##0.00  cut, never rounded up, to thousands, millions and so on: 1.9k. A letter of "kmbtpez" names the
//                       largest step, a pattern the digits
//     %                 as #,##0.##%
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
