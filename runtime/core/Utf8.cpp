/*
 * Converts by way of ICU's UTF-16 strings.
 */
#include "runtime/core/Utf8.h"

#include <unicode/unistr.h>

namespace Quarrow::Runtime {

std::u32string DecodeUtf8(std::string_view text) {
    const auto units = icu::UnicodeString::fromUTF8({text.data(), std::int32_t(text.size())});
    std::u32string codePoints;
    // Steps by whole code points, since one beyond U+FFFF takes two UTF-16 units. An index that
    // grew by one would read such a pair twice.
    for (int i = 0; i < units.length(); i = units.moveIndex32(i, 1))
        codePoints += char32_t(units.char32At(i));
    return codePoints;
}

std::string EncodeUtf8(std::u32string_view codePoints) {
    std::string text;
    const auto* numbers = reinterpret_cast<const UChar32*>(codePoints.data());
    return icu::UnicodeString::fromUTF32(numbers, std::int32_t(codePoints.size())).toUTF8String(text);
}

} // namespace Quarrow::Runtime
