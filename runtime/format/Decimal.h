// A finite number as decimal digits, so that rounding and cutting go by what a reader sees.
#pragma once

#include "runtime/format/NumberFormat.h"

namespace Quarrow::Runtime {

struct Decimal {
    static constexpr int shortest = 0;

    bool negative = false;
    /// Without zeros at either end; none for zero.
    std::string digits;
    /// How many digits stand before the point. May be negative, or more than there are.
    int point = 0;

    /// A float or a double with so many significant digits; a whole number with all of its own.
    static Decimal Of(Number number, int significant);

    bool IsZero() const { return digits.empty(); }
    /// Multiplied by a power of ten.
    Decimal Shifted(int places) const;
    Decimal Rounded(int decimals) const;
    Decimal Truncated(int decimals) const;

    /// The digits before the point, filled up with zeros.
    std::string Whole(int least) const;
    std::string Fraction(int least) const;
};

} // namespace Quarrow::Runtime
