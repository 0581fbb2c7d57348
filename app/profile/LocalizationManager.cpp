/*
 * Keeps the current translations, looks up texts in them and picks the player's language. SetData
 * hands the same set to Config, so lookups here and there agree.
 */
#include "app/profile/LocalizationManager.h"

#include "app/log/L.h"
#include "backend/Constants.h"
#include "config/LocalizedText.h"
#include "runtime/device/Host.h"
#include "runtime/device/Preferences.h"

namespace Quarrow::Vexa {

namespace {

constexpr std::string_view debugLanguageKey = "debugLanguage";

} // namespace

LocalizationManager::~LocalizationManager() {
    // Config was given the translations separately, so dropping the member alone would not take
    // them back.
    Config::InstallTranslations(nullptr);
}

void LocalizationManager::SetData(std::shared_ptr<const Config::LocalizationData> translations) {
    Instance().data = translations;
    Config::InstallTranslations(std::move(translations));
}

std::string LocalizationManager::Get(std::string_view key) {
    if (const Config::LocalizedString* text = Find(key))
        return text->value;
    L::Warning("Localization did not contain legacy key:" + std::string(key));
    return {};
}

const Config::LocalizedString* LocalizationManager::Find(std::string_view key) {
    // Without translations no key is found.
    return Data() ? Data()->strings.Find(key) : nullptr;
}

std::string LocalizationManager::ActiveLanguage() {
    return Constants::showDebugOptions ? DebugLanguage() : Host::Current().Facts().language;
}

std::string LocalizationManager::DebugLanguage() {
    const std::string chosen = Preferences::GetString(debugLanguageKey);
    // An empty stored text means that no language was chosen, so passing an empty one to
    // SetDebugLanguage returns to the device's language.
    return chosen.empty() ? Host::Current().Facts().language : chosen;
}

void LocalizationManager::SetDebugLanguage(std::string language) {
    Preferences::SetString(debugLanguageKey, std::move(language));
}

} // namespace Quarrow::Vexa
