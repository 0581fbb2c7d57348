// Converts between UTF-8 and code points.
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

/// Malformed bytes and invalid code points become U+FFFD.
std::u32string DecodeUtf8(std::string_view text);
std::string EncodeUtf8(std::u32string_view codePoints);

/// At most `count` bytes from the start of the text. No code point is cut in two.
inline std::string_view FirstBytes(std::string_view text, std::size_t count) {
    for (int back = 0; back < 3 && count > 0 && count < text.size() && !StartsCodePoint(text[count]); ++back)
        --count;
    return text.substr(0, count);
}

} // namespace Quarrow::Runtime
