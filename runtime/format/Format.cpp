/*
 * Replaces placeholders in a text by values and copies everything else. FormatWith finds each
 * placeholder, has the caller's function write the value, and pads the result itself, so such a
 * function never sees the width. FormatAll supplies the function that formats by the type of the
 * value.
 */
#include "runtime/format/Format.h"

#include "runtime/core/Utf8.h"
#include "runtime/core/Words.h"

#include <algorithm>
#include <charconv>

namespace Quarrow::Runtime {

namespace {

// Limits how much padding a text can ask for; a width beyond it makes the placeholder malformed.
constexpr int greatestWidth = 1000;

std::optional<int> WholeNumber(std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the whole text, so "3x", an empty text and a number too large for an
    // int all give nothing.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

/// What stands between a pair of braces.
struct Place {
    std::size_t index;
    int width;
    std::string_view format;

    static std::optional<Place> Parse(std::string_view text) {
        // The head ends at the first colon, so that a comma in the format isn't taken for a width.
        // "1,4:0.0" gives index 1, width 4 and format "0.0".
        const std::string_view head = text.substr(0, text.find(':'));
        const std::size_t comma = head.find(',');
        const std::optional<int> index = WholeNumber(Trim(head.substr(0, comma)));
        const std::optional<int> width = comma == head.npos ? 0 : WholeNumber(Trim(head.substr(comma + 1)));
        if (!index || !width || *width < -greatestWidth || *width > greatestWidth)
            return std::nullopt;
        // A negative index turns into a huge one, which FormatWith rejects as having no value.
        // Without a colon, the head is the whole text, and the minimum keeps substr within it.
        return Place{std::size_t(*index), *width, text.substr(std::min(head.size() + 1, text.size()))};
    }
};

std::string Padded(const std::string& text, int width) {
    // Counts code points, since bytes would give too few spaces for letters beyond ASCII.
    const std::ptrdiff_t letters = CodePointCount(text);
    const std::string spaces(std::size_t(std::max<std::ptrdiff_t>(0, std::abs(width) - letters)), ' ');
    return width < 0 ? text + spaces : spaces + text;
}

} // namespace

std::string FormatValue::ToString(std::string_view format, const Culture& culture) const {
    if (const Number* number = AsNumber())
        return FormatNumber(*number, format, culture);
    if (const Instant* time = std::get_if<Instant>(&value))
        return FormatDate(*time, format, culture);
    return std::get<std::string>(value);
}

std::string FormatWith(const PlaceWriter& write, std::string_view text, std::span<const FormatValue> values) {
    std::string result;
    for (std::string_view rest = text; !rest.empty();) {
        // Doubled braces must be recognized before single ones, so that "{{0}}" gives {0} and not
        // a value.
        const bool doubled = rest.starts_with("{{") || rest.starts_with("}}");
        if (doubled || (rest[0] != '{' && rest[0] != '}')) {
            result += rest[0];
            rest.remove_prefix(doubled ? 2 : 1);
            continue;
        }
        // Stops at the next brace of either kind, so a format can't contain braces, and "{0{1}" is
        // malformed.
        const std::size_t end = rest.find_first_of("{}", 1);
        const bool paired = rest[0] == '{' && end != rest.npos && rest[end] == '}';
        const std::optional<Place> place = paired ? Place::Parse(rest.substr(1, end - 1)) : std::nullopt;
        if (!place || place->index >= values.size())
            throw FormatException(text);
        result += Padded(write(values[place->index], place->format), place->width);
        rest.remove_prefix(end + 1);
    }
    return result;
}

std::string FormatAll(const Culture& culture, std::string_view text, std::span<const FormatValue> values) {
    const auto write = [&](const FormatValue& value, std::string_view format) {
        return value.ToString(format, culture);
    };
    return FormatWith(write, text, values);
}

} // namespace Quarrow::Runtime
