// Counting in UTF-8 text without decoding it.
#pragma once

#include <algorithm>
#include <string_view>

namespace Quarrow::Runtime {

inline bool StartsCodePoint(char byte) {
    return (byte & 0xC0) != 0x80;
}

inline int CodePointCount(std::string_view text) {
    return int(std::ranges::count_if(text, StartsCodePoint));
}

} // namespace Quarrow::Runtime
