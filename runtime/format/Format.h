// Formats texts with placeholders for values: Format("{0:N0} points in {1,4:0.0} s", score, seconds).
//
// A placeholder is {index,width:format}. A value that is shorter than the width gets spaces on its left, or on its
// right if the width is negative. {{ and }} stand for braces. NumberFormat.h and DateFormat.h list the formats, which
// have no effect on other values. A malformed placeholder and an index without a value throw a FormatException.
#pragma once

#include "runtime/format/DateFormat.h"
#include "runtime/format/NumberFormat.h"

#include <concepts>
#include <functional>
#include <span>

namespace Quarrow::Runtime {

/// A value for a placeholder: a number, an instant, a text, a bool ("True" or "False"), or nothing, an empty text.
class FormatValue {
public:
    FormatValue() = default;
    template <std::signed_integral T>
    FormatValue(T number) : value(Number(std::int64_t(number))) {}
    template <std::unsigned_integral T>
    FormatValue(T number) : value(Number(std::uint64_t(number))) {}
    FormatValue(float number) : value(Number(number)) {}
    FormatValue(double number) : value(Number(number)) {}
    FormatValue(Instant time) : value(time) {}
    FormatValue(bool truth) : FormatValue(truth ? "True" : "False") {}
    FormatValue(char letter) : value(std::string(1, letter)) {}
    FormatValue(const char* text) : value(std::string(text)) {}
    FormatValue(std::string_view text) : value(std::string(text)) {}
    FormatValue(std::string text) : value(std::move(text)) {}
    template <class T>
    FormatValue(const std::optional<T>& maybe) : FormatValue(maybe ? FormatValue(*maybe) : FormatValue()) {}

    /// Null unless the value is a number.
    const Number* AsNumber() const { return std::get_if<Number>(&value); }
    std::string ToString(std::string_view format = {}, const Culture& culture = Culture::Device()) const;

private:
    std::variant<std::string, Number, Instant> value;
};

/// Writes the value of one placeholder.
using PlaceWriter = std::function<std::string(const FormatValue& value, std::string_view format)>;

/// Formats a text for a caller that writes the values by rules of its own.
std::string FormatWith(const PlaceWriter& write, std::string_view text, std::span<const FormatValue> values);
std::string FormatAll(const Culture& culture, std::string_view text, std::span<const FormatValue> values);

template <class... Values>
std::string Format(const Culture& culture, std::string_view text, const Values&... values) {
    return FormatAll(culture, text, std::array<FormatValue, sizeof...(Values)>{FormatValue(values)...});
}

/// Formats a text in the device's culture.
template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
    return Format(Culture::Device(), text, values...);
}

} // namespace Quarrow::Runtime
