/*
 * Looks up a theme and localizes its name; the id is used only when the theme itself is missing.
 */
#include "config/ThemeName.h"

#include "config/LocalizedText.h"

namespace VEXA::Config {

std::string ThemeName(const Data& data, const std::string& themeId) {
    const Theme* theme = data.themes.Find(themeId);
    return theme ? LocalizedValue(theme->name) : themeId;
}

} // namespace VEXA::Config
