// The texts that the player sees. Every configured text has a key, for which the installed translations may have
// another text.
#pragma once

#include "protocol/config.h"

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace VEXA::Config {

/// Sets the translations that all texts use from now on, or null for none. This and all texts are for the main thread
/// only.
void InstallTranslations(std::shared_ptr<const LocalizationData> translations);

/// Makes a text that isn't configured, with the value to show when there is no translation.
LocalizedString Create(Text key, Text value);

/// The text that the player sees: the translation for the key if there is one, otherwise the text's own value. Either
/// may be absent.
Text LocalizedValue(const LocalizedString& text);
Text LocalizedValue(const std::optional<LocalizedString>& text);

// The following functions work on the localized value.

/// The length in UTF-16 code units.
std::size_t Length(const LocalizedString& text);
/// The UTF-16 code unit at this position. Throws when there is none.
char16_t CodeUnitAt(const LocalizedString& text, std::size_t position);
/// These follow the rules of the device's language.
std::string ToLower(const LocalizedString& text);
std::string ToUpper(const LocalizedString& text);
/// Negative, zero or positive, in the sort order of the device's language.
int CompareTo(const LocalizedString& text, std::string_view other);

} // namespace VEXA::Config
