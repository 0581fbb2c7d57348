// Parses authored text. Text of the wrong form throws.
#pragma once

#include "base/Enumeration.h"
#include "base/Exception.h"

#include <cstddef>
#include <optional>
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
/// Makes FromLeft of `from-left`, and leaves FromLeft as it is.
std::string ToPascalCase(std::string_view word);
/// The value of this name, which may also be written in lower case with dashes: `FromLeft` or `from-left`.
template <class Enumeration>
Enumeration ParseEnumeration(std::string_view text) {
    const std::string_view word = Trim(text);
    const std::optional<Enumeration> value = ValueOf<Enumeration>(ToPascalCase(word));
    if (!value)
        throw Exception(UnknownName<Enumeration>(word));
    return *value;
}

} // namespace Quarrow::Runtime
