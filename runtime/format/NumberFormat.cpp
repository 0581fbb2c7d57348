/*
 * Chooses how to write a number from its format: by a standard letter, shortened with a suffix, or
 * by a pattern. Every way goes through a Decimal, except the hexadecimal one, which needs the
 * bits. Digits are first limited to what the type holds reliably, and the helpers then round that
 * Decimal and lay it out with the culture's separators. FormatNumber handles infinities and NaN
 * before any of this, because a Decimal can't hold them.
 */
#include "runtime/format/NumberFormat.h"

#include "runtime/format/NumberPattern.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <utility>

namespace Quarrow::Runtime {

namespace {

/// A letter with up to two digits behind it.
struct Standard {
    char letter; // in upper case
    bool lowerCase;
    std::optional<int> precision;

    // The format must not be empty. One that doesn't match, such as "N123" or "0.0", is left to be
    // read as a pattern.
    static std::optional<Standard> Parse(std::string_view format) {
        const bool lower = format[0] >= 'a' && format[0] <= 'z', upper = format[0] >= 'A' && format[0] <= 'Z';
        if (!(lower || upper) || format.size() > 3 || format.find_first_not_of("0123456789", 1) != format.npos)
            return std::nullopt;
        return Standard{char(lower ? format[0] - 'a' + 'A' : format[0]), lower,
                        format.size() > 1 ? std::optional(std::stoi(std::string(format.substr(1)))) : std::nullopt};
    }
};

bool IsWhole(Number number) {
    // Asks for the type and not the value, so a double of 3.0 isn't whole.
    return std::visit([](auto value) { return std::is_integral_v<decltype(value)>; }, number);
}

int SignificantDigits(Number number) {
    // The largest 64-bit integer has 20 digits, so integers are never rounded by this.
    return IsWhole(number) ? 20 : std::holds_alternative<float>(number) ? 7 : 15;
}

std::string Zeros(int count) {
    return std::string(std::size_t(count), '0');
}

// Writes all digits of the fraction, so callers round first. With no fraction, there is no
// separator either.
std::string Plain(const Decimal& number, int leastDecimals, const Culture& culture) {
    const std::string fraction = number.Fraction(leastDecimals);
    return (number.negative ? "-" : "") + number.Whole(1) + (fraction.empty() ? "" : culture.decimalSeparator)
           + fraction;
}

/// The number is rounded already.
std::string Scientific(const Decimal& number, int leastDecimals, int exponentDigits, bool lowerCase,
                       const Culture& culture) {
    // 1234.5 has point 4, which gives exponent 3 and 1.2345. Zero has point 0 and would otherwise
    // get the exponent -1.
    const int exponent = number.IsZero() ? 0 : number.point - 1;
    return Plain(number.Shifted(-exponent), leastDecimals, culture) + (lowerCase ? "e" : "E")
           + (exponent < 0 ? "-" : "+") + Decimal::Of(std::int64_t(exponent), 0).Whole(exponentDigits);
}

std::string General(const Decimal& exact, int significant, bool lowerCase, const Culture& culture) {
    const Decimal number = exact.Rounded(significant - exact.point);
    // Judged after rounding: 99.9 with two digits becomes 100, whose three places are too many, so
    // it is written as 1E+02. At the small end, 0.0001 stays plain and 0.00001 becomes 1E-05.
    const bool isPlain = number.point > -4 && number.point <= significant;
    return isPlain ? Plain(number, 0, culture) : Scientific(number, 0, 2, lowerCase, culture);
}

std::string Hexadecimal(Number number, int least, bool lowerCase) {
    char digits[16];
    // A negative integer wraps around to its two's complement, so -1 gives sixteen F. That is also
    // the most that the buffer must hold.
    const auto bits = std::visit([](auto value) { return std::uint64_t(value); }, number);
    std::string text(digits, std::to_chars(digits, std::end(digits), bits, 16).ptr);
    if (!lowerCase)
        std::ranges::transform(text, text.begin(), [](char c) { return c >= 'a' ? char(c - 'a' + 'A') : c; });
    return Zeros(std::max(0, least - int(text.size()))) + text;
}

std::string Money(Decimal amount, const std::string& pattern, int decimals, const Culture& culture) {
    // Rounding comes before the sign is read, so that -0.001 doesn't become a negative zero. The
    // sign is then taken off the amount to stand before the currency, as in -¤5.00.
    amount = amount.Rounded(decimals);
    const std::string sign = std::exchange(amount.negative, false) ? "-" : "";
    return sign + culture.currencyPrefix + FormatByPattern(amount, pattern, culture) + culture.currencySuffix;
}

/// None when the format doesn't suit the number.
std::optional<std::string> ByLetter(Number number, Standard format, const Culture& culture) {
    const int usual = SignificantDigits(number), decimals = format.precision.value_or(2);
    // Limiting the digits first makes halves behave as they look: the double 2.675 is slightly
    // less in binary, but is 2675 here and rounds to 2.68.
    const Decimal value = Decimal::Of(number, usual);
    const std::string grouped = "#,0." + Zeros(decimals);
    switch (format.letter) {
    case 'C':
        return Money(value, grouped, decimals, culture);
    case 'F':
        return Plain(value.Rounded(decimals), decimals, culture);
    case 'N':
        return FormatByPattern(value, grouped, culture);
    case 'P':
        return FormatByPattern(value, grouped + "%", culture);
    case 'E': {
        const int places = format.precision.value_or(6);
        // More places than usual need more digits of the number itself. The rounding below counts
        // from the first digit: for E3, 1234.5 keeps four digits and gives 1.235E+003.
        const Decimal exact = Decimal::Of(number, std::max(usual, places + 1));
        return Scientific(exact.Rounded(places + 1 - exact.point), places, 3, format.lowerCase, culture);
    }
    case 'G': {
        // G0 means the same as G, and a missing precision also compares as not greater than 0.
        const int significant = format.precision > 0 ? *format.precision : usual;
        return General(Decimal::Of(number, std::max(usual, significant)), significant, format.lowerCase, culture);
    }
    case 'R': {
        const Decimal exact = Decimal::Of(number, Decimal::shortest);
        // The limit grows with the digits, so General never rounds any of them away.
        return General(exact, std::max(usual, int(exact.digits.size())), format.lowerCase, culture);
    }
    case 'D':
        if (IsWhole(number))
            return (value.negative ? "-" : "") + value.Whole(std::max(1, format.precision.value_or(1)));
        break;
    case 'X':
        if (IsWhole(number))
            return Hexadecimal(number, format.precision.value_or(1), format.lowerCase);
    }
    return std::nullopt;
}

std::size_t LargestStep(std::string_view format) {
    constexpr std::string_view letters = "kmbgtpexz";
    constexpr std::size_t steps[] = {1, 2, 3, 3, 4, 5, 6, 6, 7};
    // The steps match the letters by position, and some letters share one, such as b and g.
    // Without a known letter, the limit is 8.
    const std::size_t letter = format.size() > 1 ? letters.find(format[1]) : letters.npos;
    return letter == letters.npos ? 8 : steps[letter];
}

std::string Scaled(const Decimal& number, double value, std::string_view format, const Culture& culture) {
    const int wholeDigits = Decimal::Of(std::floor(value), Decimal::shortest).point;
    // Each step takes three digits but leaves at least one: 999 gives step 0 and 1950 gives step
    // 1. The number of suffixes is a limit too, which keeps the index below in range.
    const std::size_t step =
        std::min({std::size_t(std::max(0, wholeDigits - 1) / 3), LargestStep(format), culture.scaleSuffixes.size()});
    // What follows the plus sign is the pattern if it starts with #. Otherwise one more sign is
    // skipped, as in "+k#,##0.00".
    const std::string_view pattern = format == "+." && step > 0 ? "#,##0.0"
                                     : format.size() <= 2       ? "#,##0.#"
                                                                : format.substr(format[1] == '#' ? 1 : 2);
    const int decimals = DecimalsOfPattern(pattern);
    // Cutting to the pattern's own decimals leaves FormatByPattern nothing to round up: 1999
    // becomes 1.999, then 1.9. Beyond ten decimals, only the whole number is kept.
    const Decimal cut = number.Shifted(-3 * int(step)).Truncated(decimals <= 10 ? decimals : 0);
    return FormatByPattern(cut, pattern, culture) + (step > 0 ? culture.scaleSuffixes[step - 1] : "");
}

} // namespace

std::string FormatNumber(Number number, std::string_view format, const Culture& culture) {
    const double value = std::visit([](auto held) { return double(held); }, number);
    if (!std::isfinite(value))
        return std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity";
    // An empty format becomes "G" here because Parse reads the first character. A letter that
    // doesn't suit the number throws and is never tried as a pattern.
    if (const std::optional<Standard> standard = Standard::Parse(format.empty() ? "G" : format)) {
        if (std::optional<std::string> text = ByLetter(number, *standard, culture))
            return std::move(*text);
        throw FormatException(format);
    }
    const Decimal decimal = Decimal::Of(number, SignificantDigits(number));
    if (format.starts_with('+'))
        return Scaled(decimal, value, format, culture);
    return FormatByPattern(decimal, format == "%" ? "#,##0.##%" : format, culture);
}

} // namespace Quarrow::Runtime
