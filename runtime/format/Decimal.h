// A finite number as decimal digits, so that it is rounded and truncated by the digits that a reader sees.
#pragma once

#include "runtime/format/NumberFormat.h"

namespace Quarrow::Runtime {

struct Decimal {
    /// Stands for as many significant digits as it takes to read the same number back.
    static constexpr int shortest = 0;

    bool negative = false;
    /// The significant digits, without zeros at either end. Empty for the number 0.
    std::string digits;
    /// How many digits stand before the decimal point. This may be negative, or more than there are digits.
    int point = 0;

    /// Takes a float or a double with this many significant digits, and an integer with all of its digits.
    static Decimal Of(Number number, int significant);

    bool IsZero() const { return digits.empty(); }
    /// The number times ten to the power of `places`.
    Decimal Shifted(int places) const;
    Decimal Rounded(int decimals) const;
    Decimal Truncated(int decimals) const;

    /// The digits before or after the decimal point, filled up with zeros to at least this many.
    std::string Whole(int least) const;
    std::string Fraction(int least) const;
};

} // namespace Quarrow::Runtime
