// Web addresses.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Runtime {

/// It begins with http:// or https:// and a host, and has no control characters.
bool IsWebUrl(std::string_view url);
/// A value for a query: all but letters, digits and "-._~" becomes "%XX", also the space.
std::string EscapeUrl(std::string_view value);

} // namespace Quarrow::Runtime
