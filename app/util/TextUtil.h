// Counts, cuts and rewrites UTF-8 text. An emoji with its skin tones, joiners and selectors counts as one character,
// and so does a flag; every other code point is a character of its own. Malformed bytes are read as U+FFFD.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Vexa::TextUtil {

/// Replaces from left to right, and never inside a replacement.
std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with);

/// Replaces curly quotes and "|" by plain quotes, "°b" to "°f" by the skin tones, and any other "°" by the zero-width
/// joiner.
std::string SeqReplace(std::string_view input);
/// Writes all characters except ASCII as escapes such as \u00e9, in UTF-16 units.
std::string Sanitize(std::string_view value);

int CharacterCount(std::string_view text);
/// The characters from the index on, as many as there are up to the count.
std::string SubstrChar(std::string_view text, int index, int count);

// `nc` is the code point after `c`, or 0.
bool IsEmoji(char32_t c, char32_t nc);
/// Whether `c` is a sign that becomes an emoji through the selector after it.
bool IsEmojiVariant(char32_t c, char32_t nc);

/// Whether `c` is a variation selector.
constexpr bool IsVS(char32_t c) {
    return c >= 0xFE00 && c <= 0xFE0F;
}
/// Whether `c` is the zero-width joiner.
constexpr bool IsZWJ(char32_t c) {
    return c == 0x200D;
}
/// Whether `c` is a regional indicator, which is half a flag.
constexpr bool IsRIS(char32_t c) {
    return c >= 0x1F1E6 && c <= 0x1F1FF;
}
/// Whether `c` is a skin tone.
constexpr bool IsFitzpat(char32_t c) {
    return c >= 0x1F3FB && c <= 0x1F3FF;
}

/// The index of the last code point of the emoji that starts there.
int ValidateEmojiRange(std::u32string_view chars, int startIndex);
/// Writes the code points from the start index to the end index, including both, as UTF-8.
std::string EncodeEmojiRange(std::u32string_view chars, int startIndex, int endIndex);

} // namespace Quarrow::Vexa::TextUtil
