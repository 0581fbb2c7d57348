// Makes secrets, and digests by which the server recognises a secret without storing it. Both are written in lower-case
// hexadecimal digits.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Local {

/// Random bytes from a secure source.
std::string RandomHex(std::size_t bytes);
/// The SHA-256 digest.
std::string DigestOf(std::string_view secret);

} // namespace Quarrow::Local
