// The player's language, and the translations that Config::LocalizedValue uses while the game runs.
#pragma once

#include "app/core/Singleton.h"

#include <memory>
#include <string>
#include <string_view>

namespace VEXA::Config {
struct LocalizedString;
struct LocalizationData;
} // namespace VEXA::Config

namespace Quarrow::Vexa {

class LocalizationManager : public Singleton<LocalizationManager> {
public:
    ~LocalizationManager() override;

    /// The translations of the active configuration, or null when it has none.
    static const Config::LocalizationData* Data() { return Instance().data.get(); }
    static void SetData(std::shared_ptr<const Config::LocalizationData> translations);

    /// The translation with this key. If there is none, this logs a warning and returns an empty text.
    static std::string Get(std::string_view key);
    /// Null if there is none. This is for texts that may do without a translation, so it logs nothing.
    static const Config::LocalizedString* Find(std::string_view key);

    /// The English name of the player's language, such as "German". It is the debug language in a build with debug
    /// options, and otherwise the device's language.
    static std::string ActiveLanguage();
    /// The device's language, unless SetDebugLanguage has chosen another.
    static std::string DebugLanguage();
    static void SetDebugLanguage(std::string language);

private:
    std::shared_ptr<const Config::LocalizationData> data;
};

} // namespace Quarrow::Vexa
