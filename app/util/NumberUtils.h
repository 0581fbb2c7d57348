// Shortens large numbers for labels.
#pragma once

#include "app/Names.h"
#include "runtime/format/NumberFormat.h"

namespace Quarrow::Vexa::NumberUtils {

/// Writes numbers up to 99,999 in full, and larger ones as 123.5K, 1.23M or 2.147B. They are rounded, and look the same
/// in every language.
inline std::string ToKMB(std::int64_t num) {
    const auto exceeds = [num](std::int64_t limit) { return num > limit || num < -limit; };
    const char* pattern = exceeds(999'999'999) ? "0,,,.###B"
                          : exceeds(999'999)   ? "0,,.##M"
                          : exceeds(99'999)    ? "0,.#K"
                                               : "#,0";
    return FormatNumber(num, pattern, Culture::Invariant());
}

} // namespace Quarrow::Vexa::NumberUtils
