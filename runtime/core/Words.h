// Parses authored text. Text of the wrong form throws.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Runtime {

std::string_view Trim(std::string_view text);
/// The trimmed pieces between any of the separators, without the empty ones.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators = " \t\r\n");

/// For int, std::int64_t, float and double. The form is the same in every language.
template <class Number>
Number ParseNumber(std::string_view text);
/// Parses numbers with spaces between them, at least `least` and at most `most`.
std::vector<float> ParseNumbers(std::string_view text, std::size_t least, std::size_t most);
/// The index of a word in a list of words with spaces between them.
int ParseChoice(std::string_view text, std::string_view choices);
/// The reverse of ParseChoice, for an enumeration whose NamesOf is such a list.
template <class Enumeration>
std::string WordOf(Enumeration value) {
    return std::string(Split(NamesOf(value)).at(std::size_t(value)));
}

} // namespace Quarrow::Runtime
