// Counting, cutting and rewriting UTF-8 text. An emoji with its skin tones, joiners and selectors is one character, and
// so is a flag; every other code point is one of its own. Malformed bytes read as U+FFFD.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Vexa::TextUtil {

/// From left to right, and not inside what was put in.
std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with);

/// Makes curly quotes and "|" plain quotes, "°b" to "°f" the skin tones, and any other "°" the joiner.
std::string SeqReplace(std::string_view input);
/// Writes all but ASCII as \u00e9, in UTF-16 units.
std::string Sanitize(std::string_view value);

int CharacterCount(std::string_view text);
/// As many of those characters as there are.
std::string SubstrChar(std::string_view text, int index, int count);

// `nc` is the code point after `c`, or 0.
bool IsEmoji(char32_t c, char32_t nc);
/// A sign that the selector behind it makes an emoji.
bool IsEmojiVariant(char32_t c, char32_t nc);

/// A variation selector.
constexpr bool IsVS(char32_t c) {
    return c >= 0xFE00 && c <= 0xFE0F;
}
/// The joiner.
constexpr bool IsZWJ(char32_t c) {
    return c == 0x200D;
}
/// A regional indicator: half a flag.
constexpr bool IsRIS(char32_t c) {
    return c >= 0x1F1E6 && c <= 0x1F1FF;
}
/// A skin tone.
constexpr bool IsFitzpat(char32_t c) {
    return c >= 0x1F3FB && c <= 0x1F3FF;
}

/// The index of the last code point of the emoji that starts there.
int ValidateEmojiRange(std::u32string_view chars, int startIndex);
/// With both ends.
std::string EncodeEmojiRange(std::u32string_view chars, int startIndex, int endIndex);

} // namespace Quarrow::Vexa::TextUtil
