// What the player knows a board theme by.
#pragma once

#include <string>

namespace VEXA::Config {

struct Data;

/// A theme that is no longer configured goes by its id.
std::string ThemeName(const Data& data, const std::string& themeId);

} // namespace VEXA::Config
