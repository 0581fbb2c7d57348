// The player's language, and the translations that Config::LocalizedValue follows for as long as the game runs.
#pragma once

#include "app/core/Singleton.h"

#include <memory>
#include <string>
#include <string_view>

namespace VEXA::Config {
struct LocalizationData;
}

namespace Quarrow::Vexa {

class LocalizationManager : public Singleton<LocalizationManager> {
public:
    ~LocalizationManager() override;

    /// Those of the active configuration. Null when it has none.
    static const Config::LocalizationData* Data() { return Instance().data.get(); }
    static void SetData(std::shared_ptr<const Config::LocalizationData> translations);

    /// The translation under this key. Without one: a warning, and an empty text.
    static std::string Get(std::string_view key);

    /// Its English name, such as "German": the device's, or in a build with debug options the debug language.
    static std::string ActiveLanguage();
    /// The device's, unless another is set.
    static std::string DebugLanguage();
    static void SetDebugLanguage(std::string language);

private:
    std::shared_ptr<const Config::LocalizationData> data;
};

} // namespace Quarrow::Vexa
