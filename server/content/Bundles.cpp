#include "server/content/Bundles.h"

#include "server/Disk.h"

namespace Quarrow::Local {

std::optional<Reply> BundleAt(const std::string& url, const Config::Data& data, const std::filesystem::path& content) {
    if (!data.bundlePaths)
        return std::nullopt;
    for (const auto& [id, bundle] : data.androidBundles) {
        const std::filesystem::path file = content / "bundles" / std::string(bundle.path);
        if (url == data.bundlePaths->androidPath + bundle.path && std::filesystem::is_regular_file(file))
            return Reply{200, {{"Content-Type", "application/octet-stream"}}, ContentOf(file)};
    }
    return std::nullopt;
}

} // namespace Quarrow::Local
