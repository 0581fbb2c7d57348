// The dependencies between the bundles of downloaded content.
#pragma once

#include "protocol/config.h"

#include <string>
#include <vector>

namespace VEXA::Config {

/// The ids of the bundle and of all its dependencies, each once. A bundle comes after its own dependencies, unless they
/// form a cycle.
std::vector<std::string> BundleAndDependencies(const Data& data, const std::string& bundleId);

} // namespace VEXA::Config
