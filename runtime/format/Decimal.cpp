/*
 * Gets a number's digits from the text that std::to_chars writes, and then moves the point or cuts
 * the digits without any binary arithmetic. 12.5 is held as "125" with point 2, and 0.005 as "5"
 * with point -2. Results are kept free of needless zeros, which the tests for zero and for length
 * rely on.
 */
#include "runtime/format/Decimal.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace Quarrow::Runtime {

namespace {

// Zero also loses its sign and point here, so -0.4 cut to no decimals isn't negative any more.
Decimal Tidied(Decimal number) {
    number.digits.erase(number.digits.find_last_not_of('0') + 1);
    return number.IsZero() ? Decimal() : number;
}

template <class T>
std::string Written(T value, [[maybe_unused]] int significant) {
    char text[128];
    if constexpr (std::is_integral_v<T>)
        return {text, std::to_chars(text, std::end(text), value).ptr};
    else if (significant == Decimal::shortest)
        return {text, std::to_chars(text, std::end(text), value, std::chars_format::scientific).ptr};
    else
        return {text, std::to_chars(text, std::end(text), value, std::chars_format::scientific, significant - 1).ptr};
}

} // namespace

Decimal Decimal::Of(Number number, int significant) {
    const std::string text = std::visit([&](auto value) { return Written(value, significant); }, number);
    const std::size_t exponent = text.find('e');
    Decimal decimal{text.starts_with('-'), text.substr(0, exponent)};
    std::erase_if(decimal.digits, [](char c) { return c == '-' || c == '.'; });
    // 1.25e+02 has the exponent 2 and thus point 3. An integer's length must be taken before
    // Tidied strips its zeros.
    decimal.point = exponent == text.npos ? int(decimal.digits.size()) : std::stoi(text.substr(exponent + 1)) + 1;
    return Tidied(decimal);
}

Decimal Decimal::Shifted(int places) const {
    return Tidied({negative, digits, point + places});
}

Decimal Decimal::Truncated(int decimals) const {
    return Tidied({negative, digits.substr(0, std::size_t(std::max(0, point + decimals))), point});
}

Decimal Decimal::Rounded(int decimals) const {
    const int kept = point + decimals;
    // Below zero, even the first digit is too far behind to make a half. At zero it decides alone:
    // 0.5 becomes 1.
    if (kept < 0 || kept >= int(digits.size()) || digits[std::size_t(kept)] < '5')
        return Truncated(decimals);
    std::string raised = digits.substr(0, std::size_t(kept));
    // Nines would carry, so they go: 1.996 to two decimals keeps "199", which shrinks to "1" and
    // is raised to 2.
    raised.erase(raised.find_last_not_of('9') + 1);
    if (raised.empty())
        return {negative, "1", point + 1};
    ++raised.back();
    return {negative, raised, point};
}

std::string Decimal::Whole(int least) const {
    const int count = std::max(point, 0);
    std::string whole = digits;
    // This either cuts the fraction off or adds zeros: "12" with point 4 becomes 1200.
    whole.resize(std::size_t(count), '0');
    return std::string(std::size_t(std::max(0, least - count)), '0') + whole;
}

std::string Decimal::Fraction(int least) const {
    std::string fraction(std::size_t(std::max(0, -point)), '0');
    fraction += digits.substr(std::size_t(std::clamp(point, 0, int(digits.size()))));
    fraction.resize(std::max(fraction.size(), std::size_t(least)), '0');
    return fraction;
}

} // namespace Quarrow::Runtime
