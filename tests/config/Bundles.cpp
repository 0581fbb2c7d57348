/*
 * Checks that a bundle's dependencies come before it, each listed once.
 */
#include "config/Bundles.h"

#include <gtest/gtest.h>

namespace VEXA::Config {
namespace {

TEST(Bundles, ComeAfterThoseThatTheyNeed) {
    Data data;
    const auto add = [&](const char* id, std::vector<std::string> dependencies) {
        data.androidBundles[id].dependencies = dependencies;
    };
    add("theme", {"sounds", "sprites"});
    add("sounds", {"common"});
    // An id without an entry of its own is still listed.
    add("sprites", {"common", "unknown"});
    add("common", {});
    // These two need each other. Starting from hen, egg doesn't wait for it again, so the walk
    // ends and egg comes first.
    add("hen", {"egg", "common"});
    add("egg", {"hen"});
    using Ids = std::vector<std::string>;
    EXPECT_EQ(BundleAndDependencies(data, "theme"), (Ids{"common", "sounds", "unknown", "sprites", "theme"}));
    EXPECT_EQ(BundleAndDependencies(data, "hen"), (Ids{"egg", "common", "hen"}));
}

} // namespace
} // namespace VEXA::Config
