// Making secrets, and knowing them again without keeping them. Both give lower-case hexadecimal digits.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Local {

/// From a secure random source.
std::string RandomHex(std::size_t bytes);
/// SHA-256.
std::string DigestOf(std::string_view secret);

} // namespace Quarrow::Local
