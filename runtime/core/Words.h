// Taking authored text apart. Whatever can't be read throws.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Quarrow::Runtime {

std::string_view Trim(std::string_view text);
/// The trimmed pieces between any of the separators, without the empty ones.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators = " \t\r\n");

/// For int, std::int64_t, float and double; the same in every language.
template <class Number>
Number ParseNumber(std::string_view text);
/// Numbers with spaces between them.
std::vector<float> ParseNumbers(std::string_view text, std::size_t least, std::size_t most);
/// The position of a word among the given words.
int ParseChoice(std::string_view text, std::string_view choices);
/// The other way round, for an enumeration whose NamesOf is such a text.
template <class Enumeration>
std::string WordOf(Enumeration value) {
    return std::string(Split(NamesOf(value)).at(std::size_t(value)));
}

} // namespace Quarrow::Runtime
