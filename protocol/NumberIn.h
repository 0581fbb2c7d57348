// Reads numbers from text.
#pragma once

#include <charconv>
#include <optional>
#include <string_view>

namespace VEXA {

/// The whole text as a number. Empty when the text is anything else, or the number is too big.
template <class Number>
std::optional<Number> NumberIn(std::string_view text) {
    Number number;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

} // namespace VEXA
