/*
 * Collects a bundle and its dependencies by a depth-first walk that appends each id after those it
 * depends on.
 */
#include "config/Bundles.h"

namespace VEXA::Config {

static void Visit(const Data& data, const std::string& bundleId, OrderedSet<std::string>& seen,
                  std::vector<std::string>& bundles) {
    // Marked before its dependencies are visited, so a cycle ends here.
    if (!seen.insert(bundleId))
        return;
    if (const PlatformBundle* bundle = data.androidBundles.Find(bundleId))
        for (const std::string& dependency : bundle->dependencies)
            Visit(data, dependency, seen, bundles);
    // An id that isn't in androidBundles is listed too, just without dependencies.
    bundles.push_back(bundleId);
}

std::vector<std::string> BundleAndDependencies(const Data& data, const std::string& bundleId) {
    OrderedSet<std::string> seen;
    std::vector<std::string> bundles;
    Visit(data, bundleId, seen, bundles);
    return bundles;
}

} // namespace VEXA::Config
