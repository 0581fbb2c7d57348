#include "app/util/TextUtil.h"

#include "app/Names.h"
#include "runtime/core/Utf8.h"
#include "runtime/format/NumberFormat.h"

#include <span>

namespace Quarrow::Vexa::TextUtil {

namespace {

constexpr char32_t joiner = 0x200D, emojiSelector = 0xFE0F;

struct Run {
    char32_t first, last = first;
};

// clang-format off
constexpr Run emoji[] = {
    {0x2300, 0x23FF}, {0x2600, 0x27BF}, {0x1F100, 0x1F1AF}, {0x1F200, 0x1F25F}, {0x1F300, 0x1F64F}, {0x1F680, 0x1F6FF},
    {0x1F900, 0x1F9FF}};
constexpr Run variants[] = {
    {0x23}, {0x2A, 0x39}, {0xA9}, {0xAE}, {0x203C}, {0x2049}, {0x2122}, {0x2139}, {0x2194, 0x21AA}, {0x24C2},
    {0x25AA, 0x25AB}, {0x25B6}, {0x25C0}, {0x25FB, 0x25FE}, {0x2702}, {0x2708, 0x2709}, {0x270C, 0x270D}, {0x270F},
    {0x2712}, {0x2714}, {0x2716}, {0x271D}, {0x2721}, {0x2733, 0x2734}, {0x2744}, {0x2747}, {0x2757}, {0x2763, 0x2764},
    {0x27A1}, {0x2934, 0x2935}, {0x2B05, 0x2B07}, {0x2B1B, 0x2B1C}, {0x2B50}, {0x2B55}, {0x3030}, {0x303D}, {0x3297},
    {0x3299}, {0x1F004}, {0x1F170, 0x1F171}, {0x1F17E, 0x1F17F}, {0x1F202}, {0x1F21A}, {0x1F22F}, {0x1F237}};

constexpr std::pair<std::string_view, std::string_view> sequences[] = {
    {"‘", "'"}, {"’", "'"}, {"|", "'"}, {"“", "\""}, {"”", "\""},
    {"°b", "\U0001F3FB"}, {"°c", "\U0001F3FC"}, {"°d", "\U0001F3FD"}, {"°e", "\U0001F3FE"}, {"°f", "\U0001F3FF"},
    {"°", "\u200D"}};
// clang-format on

bool IsAmong(std::span<const Run> runs, char32_t c) {
    return std::ranges::any_of(runs, [c](Run run) { return c >= run.first && c <= run.last; });
}

char32_t At(std::u32string_view chars, int index) {
    return std::size_t(index) < chars.size() ? chars[std::size_t(index)] : 0;
}

/// Where the character after the one at this index begins.
int NextCharacter(std::u32string_view chars, int index) {
    return (IsEmoji(At(chars, index), At(chars, index + 1)) ? ValidateEmojiRange(chars, index) : index) + 1;
}

int SkipCharacters(std::u32string_view chars, int index, int count) {
    for (; count > 0 && index < std::ssize(chars); --count)
        index = NextCharacter(chars, index);
    return index;
}

std::string Escaped(std::uint64_t unit) {
    return "\\u" + FormatNumber(unit, "x4", Culture::Invariant());
}

} // namespace

std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    for (std::size_t at; !what.empty() && (at = text.find(what)) != text.npos; text.remove_prefix(at + what.size()))
        result.append(text.substr(0, at)).append(with);
    return result.append(text);
}

std::string SeqReplace(std::string_view input) {
    std::string text(input);
    for (const auto& [what, with] : sequences)
        text = ReplaceAll(text, what, with);
    return text;
}

std::string Sanitize(std::string_view value) {
    std::string text;
    for (const char32_t c : DecodeUtf8(value)) {
        if (c < 0x80)
            text += char(c);
        else if (c < 0x10000)
            text += Escaped(c);
        else
            text += Escaped(0xD800 + ((c - 0x10000) >> 10)) + Escaped(0xDC00 + (c & 0x3FF));
    }
    return text;
}

int CharacterCount(std::string_view text) {
    const std::u32string chars = DecodeUtf8(text);
    int count = 0;
    for (int index = 0; index < std::ssize(chars); index = NextCharacter(chars, index))
        ++count;
    return count;
}

std::string SubstrChar(std::string_view text, int index, int count) {
    const std::u32string chars = DecodeUtf8(text);
    const int start = SkipCharacters(chars, 0, index);
    return EncodeEmojiRange(chars, start, SkipCharacters(chars, start, count) - 1);
}

bool IsEmoji(char32_t c, char32_t nc) {
    return IsAmong(emoji, c) || IsEmojiVariant(c, IsZWJ(nc) ? emojiSelector : nc) || (IsRIS(c) && IsRIS(nc));
}

bool IsEmojiVariant(char32_t c, char32_t nc) {
    return nc == emojiSelector && IsAmong(variants, c);
}

int ValidateEmojiRange(std::u32string_view chars, int startIndex) {
    char32_t previous = joiner; // at the start, as behind a joiner, an emoji may come
    int i = startIndex;
    for (; At(chars, i) != 0; ++i) {
        const char32_t c = At(chars, i), next = At(chars, i + 1);
        if (IsFitzpat(c)) {
            if (!IsEmoji(previous, 0) || !IsZWJ(next))
                return i;
            continue;
        }
        if (IsVS(c)) {
            if (!IsEmoji(previous, c))
                return i;
            if (!IsZWJ(next))
                return IsFitzpat(next) ? i + 1 : i;
            ++i;
        } else if (IsZWJ(c)) {
            if (!IsEmoji(previous, 0))
                return i;
        } else if (IsRIS(c) || IsEmoji(c, next)) {
            if (!IsZWJ(previous))
                return IsRIS(c) && IsRIS(previous) ? i : i - 1;
        } else if (!IsVS(next))
            return i - 1;
        previous = At(chars, i);
    }
    return i - 1;
}

std::string EncodeEmojiRange(std::u32string_view chars, int startIndex, int endIndex) {
    return EncodeUtf8(chars.substr(std::size_t(startIndex), std::size_t(std::max(0, endIndex - startIndex + 1))));
}

} // namespace Quarrow::Vexa::TextUtil
