// Reads the configuration as people write it: a folder of JSON files, each with some of the fields of the root record.
#pragma once

#include "protocol/config.h"

#include <filesystem>

namespace VEXA::Config {

/// Throws an exception that names the file and the place if something is wrong or missing.
Data ReadAuthoredConfig(const std::filesystem::path& folder);

} // namespace VEXA::Config
