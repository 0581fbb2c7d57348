// Identifiers and digests. For any thread.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Runtime {

/// Like "0f8fad5b-d9cb-469f-a165-70867728950e", from the system's secure random source: good for a secret.
std::string NewGuid();
bool IsGuid(std::string_view text);
/// The 20 bytes of the digest.
std::string Sha1(std::string_view bytes);
/// With padding.
std::string Base64(std::string_view bytes);

} // namespace Quarrow::Runtime
