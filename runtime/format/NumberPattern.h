// Formats numbers by patterns such as "$#,##0.00", which NumberFormat.h describes.
#pragma once

#include "runtime/format/Decimal.h"

namespace Quarrow::Runtime {

std::string FormatByPattern(const Decimal& number, std::string_view pattern, const Culture& culture);
/// The most decimals that the pattern shows of a positive number.
int DecimalsOfPattern(std::string_view pattern);

} // namespace Quarrow::Runtime
