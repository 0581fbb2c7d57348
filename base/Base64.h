// Bytes as text of 64 plain characters, with padding.
#pragma once

#include "base/Exception.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Quarrow {

inline constexpr std::string_view Base64Characters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

inline std::string ToBase64(std::string_view bytes) {
    std::string text;
    for (std::size_t start = 0; start < bytes.size(); start += 3) {
        const std::string_view group = bytes.substr(start, 3);
        std::uint32_t bits = 0;
        // Missing bytes count as zeros. The cast to an unsigned byte keeps a char above 127 from
        // spreading its sign over the other bits.
        for (std::size_t i = 0; i < 3; ++i)
            bits = bits << 8 | (i < group.size() ? std::uint8_t(group[i]) : 0);
        // A group of n bytes fills n + 1 characters. "M" is 01001101, which splits into 19 and 16,
        // so the text is "TQ==".
        for (std::size_t i = 0; i < 4; ++i)
            text += i <= group.size() ? Base64Characters[bits >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

/// Throws for any other text.
inline std::string FromBase64(std::string_view text) {
    const auto refuse = [] { throw Exception("The text isn't Base64"); };
    if (text.size() % 4 != 0)
        refuse();
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    std::string bytes;
    std::uint32_t bits = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Just the last one or two places may hold '='. Anywhere else the search doesn't find it,
        // and the text is refused.
        const bool isPadding = i + padding >= text.size();
        const std::size_t value = isPadding ? 0 : Base64Characters.find(text[i]);
        if (value == std::string_view::npos)
            refuse();
        // Needs no reset between groups: older bits are shifted out or masked off below.
        bits = bits << 6 | std::uint32_t(value);
        if (i % 4 == 3)
            for (const int shift : {16, 8, 0})
                bytes += char(bits >> shift & 255);
    }
    // Padding was decoded as zero bits: "TQ==" gives "M" and two zero bytes, which are cut off
    // here.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

} // namespace Quarrow
