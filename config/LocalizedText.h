// The texts that the player sees: every configured text has a key, under which the installed translations may hold
// another text for it.
#pragma once

#include "protocol/config.h"

#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace VEXA::Config {

/// All texts of the program follow these translations from now on, none with a null pointer. Texts are only for the
/// main thread, and so is this.
void InstallTranslations(std::shared_ptr<const LocalizationData> translations);

/// A text of the program's own, with what to show when there is no translation.
LocalizedString Create(Text key, Text value);

/// What the player sees: the translation if there is one for the key, otherwise the text's own value. Either may be
/// absent.
Text LocalizedValue(const LocalizedString& text);
Text LocalizedValue(const std::optional<LocalizedString>& text);

// What follows works on the localized value.

/// In UTF-16 code units.
std::size_t Length(const LocalizedString& text);
/// The UTF-16 code unit at this position. Throws when there is none.
char16_t CodeUnitAt(const LocalizedString& text, std::size_t position);
/// In the language of the device.
std::string ToLower(const LocalizedString& text);
std::string ToUpper(const LocalizedString& text);
/// Negative, zero or positive, in the order of the language of the device.
int CompareTo(const LocalizedString& text, std::string_view other);

} // namespace VEXA::Config
