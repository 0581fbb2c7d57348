// Makes content bundles for tests.
#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace Quarrow::Testing {

/// A ZIP file with these files.
std::string Zip(const std::map<std::string, std::string>& files);
std::uint32_t CrcOf(const std::string& bytes);

} // namespace Quarrow::Testing
