/*
 * Copies CRCs and sizes from the index of packed bundles into the configuration, after checking
 * that the two fit together. Both checks go by asset names, which AssetOf makes from file names,
 * so files that differ only in their extension count as one asset. The checks come before the
 * first write, so their exceptions leave the configuration as it was.
 */
#include "config/compiler/PackedBundles.h"

#include "base/Exception.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <fstream>

namespace VEXA::Config {

namespace {

/// Assets are named without the extension of their file.
std::string AssetOf(const std::filesystem::path& file) {
    // "boards/neon.png" becomes "boards/neon"; only the last extension goes.
    return std::filesystem::path(file).replace_extension();
}

void CheckNames(const PackedBundles& packed) {
    std::map<std::string, std::string> bundleOfAsset;
    // Two files of one bundle may share an asset name; only a second bundle with it is refused.
    for (const auto& [id, bundle] : packed)
        for (const std::string& file : bundle.files)
            if (const std::string& first = bundleOfAsset.emplace(AssetOf(file), id).first->second; first != id)
                throw Quarrow::Exception("The bundles " + first + " and " + id + " both have " + AssetOf(file));
}

bool HasAsset(const PackedBundle& bundle, const std::string& path) {
    return std::ranges::count(bundle.files, path, &AssetOf) > 0;
}

} // namespace

PackedBundles ReadPackedBundles(const std::filesystem::path& index) {
    std::ifstream stream(index);
    const auto written = nlohmann::json::parse(stream);
    PackedBundles packed;
    for (const auto& [id, bundle] : written.items())
        packed[id] = {bundle.at("crc"), bundle.at("size"), bundle.at("files")};
    return packed;
}

void DescribeBundles(const PackedBundles& packed, Data& data) {
    CheckNames(packed);
    for (const auto& [id, asset] : data.assets)
        if (!HasAsset(packed.at(asset.bundleId), asset.assetPath))
            throw Quarrow::Exception("The bundle " + asset.bundleId + " lacks " + asset.assetPath);

    // The total is summed in place: bundles of 300 and 200 bytes, the latter with
    // androidPrebundle, give 300.
    std::int64_t& total = data.androidDownloadSettings->totalDownloadBytes = 0;
    for (auto& [id, bundle] : data.androidBundles) {
        bundle.crc = packed.at(id).crc;
        bundle.size = packed.at(id).size;
        const Bundle* policy = data.bundles.Find(id);
        if (!policy || !policy->androidPrebundle)
            total += bundle.size;
    }
}

} // namespace VEXA::Config
