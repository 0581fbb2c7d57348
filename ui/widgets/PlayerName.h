// Players' names as labels show them.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// Cut to the configured number of characters, so that what doesn't show takes no room either.
std::string VisibleName(std::string_view name);

} // namespace Quarrow::Vexa
