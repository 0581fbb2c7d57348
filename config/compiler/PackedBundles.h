// The facts of the content bundles that only the build knows, after it has packed them.
#pragma once

#include "protocol/config.h"

#include <filesystem>
#include <map>
#include <set>

namespace VEXA::Config {

struct PackedBundle {
    std::int64_t crc;
    std::int32_t size;
    std::set<std::string> files; // their paths in the bundle
};
using PackedBundles = std::map<std::string, PackedBundle>; // by bundle id

/// Reads the index that assets/bundles/pack.py writes.
PackedBundles ReadPackedBundles(const std::filesystem::path& index);

/// Fills in the CRC and the size of each bundle, and the size of all that clients may have to download. Throws if a
/// bundle lacks a configured asset, or if two bundles have assets of the same name, since clients couldn't tell these
/// apart.
void DescribeBundles(const PackedBundles& packed, Data& data);

} // namespace VEXA::Config
