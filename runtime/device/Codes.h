// Makes identifiers and digests. Any thread may use this.
#pragma once

#include <string>
#include <string_view>

namespace Quarrow::Runtime {

/// A random GUID such as "0f8fad5b-d9cb-469f-a165-70867728950e", secure enough to serve as a secret.
std::string NewGuid();
bool IsGuid(std::string_view text);
// The digests are bytes, 20 and 16 of them, and no text. MD5 protects nothing: it only tells messages apart.
std::string Sha1(std::string_view bytes);
std::string Md5(std::string_view bytes);

} // namespace Quarrow::Runtime
