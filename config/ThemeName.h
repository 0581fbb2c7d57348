// The name of a board theme, as the player sees it.
#pragma once

#include <string>

namespace VEXA::Config {

struct Data;

/// For a theme that is no longer configured, this is its id.
std::string ThemeName(const Data& data, const std::string& themeId);

} // namespace VEXA::Config
