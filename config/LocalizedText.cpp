/*
 * Looks up each text's key in one process-wide set of translations and converts the result for
 * callers. Length, CodeUnitAt and the two case functions go through ICU's UTF-16 strings, while
 * CompareTo hands the UTF-8 bytes to the locale's collation. No result is kept, so the next call
 * after InstallTranslations already uses the new set.
 */
#include "config/LocalizedText.h"

#include <unicode/unistr.h>

#include <locale>

namespace VEXA::Config {

namespace {

std::shared_ptr<const LocalizationData> installed;

icu::UnicodeString ToUtf16(const LocalizedString& text) {
    return icu::UnicodeString::fromUTF8(LocalizedValue(text));
}

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string bytes;
    return text.toUTF8String(bytes);
}

std::locale DeviceLocale() {
    try {
        return std::locale("");
    } catch (const std::runtime_error&) { // the device names a language that it doesn't have
        // The classic locale exists everywhere; texts then sort by their bytes.
        return std::locale::classic();
    }
}

} // namespace

void InstallTranslations(std::shared_ptr<const LocalizationData> translations) {
    installed = std::move(translations);
}

LocalizedString Create(Text key, Text value) {
    LocalizedString text(std::move(key));
    text.value = std::move(value);
    return text;
}

Text LocalizedValue(const LocalizedString& text) {
    // A translation that is found counts even if its value is absent; the text's own value isn't
    // tried then.
    const LocalizedString* translation = installed ? installed->strings.Find(text.key) : nullptr;
    return translation ? translation->value : text.value;
}

Text LocalizedValue(const std::optional<LocalizedString>& text) {
    return text ? LocalizedValue(*text) : absent;
}

std::size_t Length(const LocalizedString& text) {
    return std::size_t(ToUtf16(text).length());
}

char16_t CodeUnitAt(const LocalizedString& text, std::size_t position) {
    // The string must outlive the view of its buffer. The view is there for at(), which throws,
    // whereas ICU's charAt would return 0xFFFF.
    const icu::UnicodeString units = ToUtf16(text);
    return std::u16string_view(units.getBuffer(), std::size_t(units.length())).at(position);
}

std::string ToLower(const LocalizedString& text) {
    return ToUtf8(ToUtf16(text).toLower());
}

std::string ToUpper(const LocalizedString& text) {
    return ToUtf8(ToUtf16(text).toUpper());
}

int CompareTo(const LocalizedString& text, std::string_view other) {
    const std::locale locale = DeviceLocale();
    const Text value = LocalizedValue(text);
    return std::use_facet<std::collate<char>>(locale).compare(value.data(), value.data() + value.size(), other.data(),
                                                              other.data() + other.size());
}

} // namespace VEXA::Config
