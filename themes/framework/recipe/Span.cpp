/*
 * Turns a text such as "D-fD" into three separate sums, cutting it at each sign and letting each
 * term's ending pick the sum.
 */
#include "themes/framework/recipe/Span.h"

#include "runtime/core/Words.h"

namespace Quarrow::Vexa::Theme {

namespace {

/// The number before a unit, which may be left out for 1.
float AmountOf(std::string_view unit, std::string_view term) {
    const std::string_view number = Runtime::Trim(term.substr(0, term.size() - unit.size()));
    // A bare "D" counts as 1, but an empty term without a unit still goes to the number parser.
    return number.empty() && !unit.empty() ? 1 : Runtime::ParseNumber<float>(number);
}

// "fD" is tested first because it also ends in "D".
void AddTerm(Span& span, float sign, std::string_view term) {
    if (term.ends_with("fD"))
        span.timesFD += sign * AmountOf("fD", term);
    else if (term.ends_with("D"))
        span.timesD += sign * AmountOf("D", term);
    else
        span.seconds += sign * AmountOf("", term);
}

} // namespace

Span Span::Parse(std::string_view text) {
    Span span;
    for (float sign = 1;;) {
        const std::size_t end = text.find_first_of("+-");
        AddTerm(span, sign, Runtime::Trim(text.substr(0, end)));
        if (end == text.npos)
            return span;
        // The sign belongs to the term after it: "D-fD" gives timesD 1, then timesFD -1.
        sign = text[end] == '+' ? 1 : -1;
        text.remove_prefix(end + 1);
    }
}

} // namespace Quarrow::Vexa::Theme
