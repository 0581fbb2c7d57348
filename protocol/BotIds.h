// The gamer ids of bots, which tell them from persons.
#pragma once

#include <string_view>

namespace VEXA {

inline constexpr std::string_view botIdPrefix = "bot-";

} // namespace VEXA
