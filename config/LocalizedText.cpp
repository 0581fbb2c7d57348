#include "config/LocalizedText.h"

#include <unicode/unistr.h>

#include <filesystem>
#include <locale>

namespace VEXA::Config {

namespace {

std::shared_ptr<const LocalizationData> installed;

/// The standard library changes the encoding of texts only for paths.
std::u16string ToUtf16(const std::string& text) {
    return std::filesystem::path(text).u16string();
}

std::locale DeviceLocale() {
    try {
        return std::locale("");
    } catch (const std::runtime_error&) { // the device names a language that it doesn't have
        return std::locale::classic();
    }
}

std::string ToUtf8(const icu::UnicodeString& text) {
    std::string bytes;
    return text.toUTF8String(bytes);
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
    const LocalizedString* translation = installed ? installed->strings.Find(text.key) : nullptr;
    return translation ? translation->value : text.value;
}

Text LocalizedValue(const std::optional<LocalizedString>& text) {
    return text ? LocalizedValue(*text) : absent;
}

std::size_t Length(const LocalizedString& text) {
    return ToUtf16(LocalizedValue(text)).size();
}

char16_t CodeUnitAt(const LocalizedString& text, std::size_t position) {
    return ToUtf16(LocalizedValue(text)).at(position);
}

std::string ToLower(const LocalizedString& text) {
    return ToUtf8(icu::UnicodeString::fromUTF8(LocalizedValue(text)).toLower());
}

std::string ToUpper(const LocalizedString& text) {
    return ToUtf8(icu::UnicodeString::fromUTF8(LocalizedValue(text)).toUpper());
}

int CompareTo(const LocalizedString& text, std::string_view other) {
    const std::locale locale = DeviceLocale();
    const Text value = LocalizedValue(text);
    return std::use_facet<std::collate<char>>(locale).compare(value.data(), value.data() + value.size(), other.data(),
                                                              other.data() + other.size());
}

} // namespace VEXA::Config
