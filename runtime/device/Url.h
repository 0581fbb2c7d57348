// Checks and escapes web addresses.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Runtime {

/// Whether the text begins with http:// or https:// and a host, and has no control characters.
bool IsWebUrl(std::string_view url);
/// Escapes a value for a query: every character but letters, digits and "-._~" becomes "%XX", even a space.
std::string EscapeUrl(std::string_view value);

} // namespace Quarrow::Runtime
