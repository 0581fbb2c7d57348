// The id by which the backend knows a match. It has three parts, with a slash after each but the last.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Quarrow::Vexa {

/// The id's short form for logs and reports: the third part up to its first hyphen. None when there are fewer parts.
std::optional<std::string> ParseGameSessionId(std::string_view gameSessionId);

} // namespace Quarrow::Vexa
