// Players' names as labels show them.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// The name, cut to the configured number of characters so that the rest takes no room in the layout.
std::string VisibleName(std::string_view name);

} // namespace Quarrow::Vexa
