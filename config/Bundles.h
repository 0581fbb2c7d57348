// How the bundles of downloaded content need each other.
#pragma once

#include "protocol/config.h"

#include <string>
#include <vector>

namespace VEXA::Config {

/// The ids of the bundle and of all that it needs, each once and after those that it needs itself, unless they need
/// each other in a circle.
std::vector<std::string> BundleAndDependencies(const Data& data, const std::string& bundleId);

} // namespace VEXA::Config
