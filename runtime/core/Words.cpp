/*
 * Reads numbers, lists and choices from authored text. Most functions trim or split first, so
 * white space around a value doesn't matter, and the parsers report bad input through Refuse,
 * which quotes the text and says what was expected.
 */
#include "runtime/core/Words.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <cstdint>

namespace Quarrow::Runtime {

namespace {
[[noreturn]] void Refuse(std::string_view text, std::string_view expected) {
    throw Exception("\"" + std::string(text) + "\" is not " + std::string(expected));
}
} // namespace

std::string_view Trim(std::string_view text) {
    constexpr std::string_view space = " \t\r\n";
    const std::size_t first = text.find_first_not_of(space);
    // Text of nothing but white space gives an empty view.
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(space) + 1 - first);
}

std::vector<std::string_view> Split(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> pieces;
    for (std::size_t start = 0; start < text.size();) {
        // Without a further separator the search gives npos, which is cut to the text's end, so
        // the last piece is kept and the loop then stops.
        const std::size_t end = std::min(text.find_first_of(separators, start), text.size());
        if (const std::string_view piece = Trim(text.substr(start, end - start)); !piece.empty())
            pieces.push_back(piece);
        start = end + 1;
    }
    return pieces;
}

template <class Number>
Number ParseNumber(std::string_view text) {
    text = Trim(text);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Text left over after the number is refused, such as "12px". The check for finite values is
    // needed because from_chars accepts "inf" and "nan".
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number))
        Refuse(text, std::is_integral_v<Number> ? "a whole number" : "a number");
    return number;
}
// The template's body is visible only here, so a further number type needs its own line.
template int ParseNumber(std::string_view);
template std::int64_t ParseNumber(std::string_view);
template float ParseNumber(std::string_view);
template double ParseNumber(std::string_view);

std::vector<float> ParseNumbers(std::string_view text, std::size_t least, std::size_t most) {
    std::vector<float> numbers;
    for (const std::string_view word : Split(text))
        numbers.push_back(ParseNumber<float>(word));
    if (numbers.size() < least || numbers.size() > most)
        Refuse(text, std::to_string(least) + (most > least ? " to " + std::to_string(most) : "") + " numbers");
    return numbers;
}

// The order of the choices matters to callers: "b" in "a b c" gives 1.
int ParseChoice(std::string_view text, std::string_view choices) {
    const std::vector<std::string_view> words = Split(choices);
    const auto found = std::ranges::find(words, Trim(text));
    if (found == words.end())
        Refuse(text, "one of: " + std::string(choices));
    return int(found - words.begin());
}

std::string ToPascalCase(std::string_view word) {
    std::string name;
    bool startsWord = true;
    for (const char letter : word) {
        if (letter != '-')
            name += startsWord ? char(std::toupper(static_cast<unsigned char>(letter))) : letter;
        // A dash is dropped and makes the next letter a capital. In "from-left" the f and the l
        // are raised, which gives "FromLeft".
        startsWord = letter == '-';
    }
    return name;
}

} // namespace Quarrow::Runtime
