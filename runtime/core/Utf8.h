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

/// At most so many, and not a part of a code point.
inline std::string_view FirstBytes(std::string_view text, std::size_t count) {
    for (int back = 0; back < 3 && count > 0 && count < text.size() && !StartsCodePoint(text[count]); ++back)
        --count;
    return text.substr(0, count);
}

} // namespace Quarrow::Runtime
