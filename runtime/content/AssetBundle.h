// A package of assets, which is a ZIP file of templates and pictures. It is data only, and is never unpacked to disk.
//
//     Resources::Mount(bundle);
//     const auto cup = Resources::Load<Sprite>(AssetBundle::Place("inbox/cup"));
#pragma once

#include <map>
#include <memory>
#include <string>

namespace Quarrow::Runtime {

class AssetBundle {
public:
    /// All files of a bundle are below this folder.
    static constexpr std::string_view root = "Assets/AssetBundles/";
    static constexpr std::size_t mostFiles = 4096, mostFileBytes = 16 << 20, mostBytes = 64 << 20;

    /// Throws if these bytes aren't a sound archive within the limits. Any thread may call this.
    explicit AssetBundle(const std::string& zip);

    /// The path by which Resources finds an asset of a mounted bundle.
    static std::string Place(std::string_view assetPath) { return std::string(root).append(assetPath); }

    /// The content of a file, by its whole name in the archive. Null if there is none.
    const std::string* Find(std::string_view name) const;
    /// Whether one of its files has this name and an extension.
    bool HasAsset(std::string_view name) const;

private:
    std::map<std::string, std::string, std::less<>> files;
};

} // namespace Quarrow::Runtime
