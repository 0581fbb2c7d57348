/*
 * Reads what is known about the packed bundles from a JSON index and copies it into the
 * configuration. DescribeBundles first checks file names and assets against the index and only
 * then writes CRCs, sizes and the download total, so a failed check leaves the configuration
 * unchanged. The list of unfinished assets works both ways: a listed asset may be missing, but
 * must leave the list once it is packed.
 */
#include "config/PackedBundles.h"

#include "base/Exception.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <fstream>

namespace VEXA::Config {

namespace {

void CheckNames(const PackedBundles& packed) {
    std::map<std::string, std::string> bundleOfFile;
    for (const auto& [id, bundle] : packed)
        for (const std::string& file : bundle.files)
            if (const auto [first, isNew] = bundleOfFile.emplace(file, id); !isNew)
                throw Quarrow::Exception("The bundles " + first->second + " and " + id + " both have " + file);
}

/// Assets are named without the extension of their file.
bool HasAsset(const PackedBundle& bundle, const std::string& path) {
    return std::ranges::any_of(bundle.files, [&](const std::filesystem::path& file) {
        return std::filesystem::path(file).replace_extension() == path;
    });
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

void DescribeBundles(const PackedBundles& packed, const std::set<std::string>& unfinished, Data& data) {
    CheckNames(packed);
    for (const auto& [id, asset] : data.assets) {
        // at() throws for an asset whose bundle isn't in the index, even if the asset is
        // unfinished.
        const bool isThere = HasAsset(packed.at(asset.bundleId), asset.assetPath);
        if (!isThere && !unfinished.contains(id))
            throw Quarrow::Exception("The bundle " + asset.bundleId + " lacks " + asset.assetPath);
        if (isThere && unfinished.contains(id))
            throw Quarrow::Exception(id + " is finished, so take it off the list of unfinished assets");
    }

    // The reference sums straight into the configuration, starting from 0 so that a second call
    // doesn't add twice.
    std::int64_t& total = data.androidDownloadSettings->totalDownloadBytes = 0;
    for (auto& [id, bundle] : data.androidBundles) {
        bundle.crc = packed.at(id).crc;
        bundle.size = packed.at(id).size;
        // A bundle without a policy counts as a download.
        const Bundle* policy = data.bundles.Find(id);
        if (!policy || !policy->androidPrebundle)
            total += bundle.size;
    }
}

} // namespace VEXA::Config
