/*
 * Serves the content bundles from memory: the folder is read once at construction, so a later
 * change on disk has no effect on replies. A request gets a bundle just when the configuration
 * lists it and a file of that name was loaded.
 */
#include "server/content/Bundles.h"

#include "server/Disk.h"

namespace Quarrow::Local {

Bundles::Bundles(const std::filesystem::path& content) {
    if (const std::filesystem::path folder = content / "bundles"; std::filesystem::exists(folder))
        for (const std::filesystem::path& file : std::filesystem::directory_iterator(folder))
            bundles[file.filename()] = ContentOf(file);
}

std::optional<Reply> Bundles::At(const std::string& url, const Config::Data& data) const {
    if (!data.bundlePaths)
        return std::nullopt;
    // The key is a bare file name, so a configured path with a folder in it finds nothing.
    for (const auto& [id, configured] : data.androidBundles)
        if (const auto bundle = bundles.find(configured.path);
            bundle != bundles.end() && url == data.bundlePaths->androidPath + configured.path)
            return Reply{200, {{"Content-Type", "application/octet-stream"}}, bundle->second};
    return std::nullopt;
}

} // namespace Quarrow::Local
