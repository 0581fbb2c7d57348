// Reads literal text inside the patterns of numbers and dates.
#pragma once

#include "runtime/format/FormatException.h"

#include <optional>

namespace Quarrow::Runtime {

/// If the pattern begins with 'text', "text" or \c, removes that from it and returns what is inside. Otherwise empty.
inline std::optional<std::string_view> TakeLiteral(std::string_view& pattern) {
    const bool escaped = pattern.starts_with('\\');
    if (!escaped && !pattern.starts_with('\'') && !pattern.starts_with('"'))
        return std::nullopt;
    const std::size_t end = escaped ? 1 : pattern.find(pattern[0], 1);
    if (end >= pattern.size())
        throw FormatException(pattern);
    const std::string_view literal = pattern.substr(1, escaped ? 1 : end - 1);
    pattern.remove_prefix(end + 1);
    return literal;
}

} // namespace Quarrow::Runtime
