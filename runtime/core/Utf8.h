// The code points of UTF-8 text.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>

namespace Quarrow::Runtime {

inline bool StartsCodePoint(char byte) {
    return (byte & 0xC0) != 0x80;
}

inline int CodePointCount(std::string_view text) {
    return int(std::ranges::count_if(text, StartsCodePoint));
}

/// U+FFFD stands for malformed bytes, and for numbers that are no code points.
std::u32string DecodeUtf8(std::string_view text);
std::string EncodeUtf8(std::u32string_view codePoints);

} // namespace Quarrow::Runtime
