/*
 * Mounts each packed bundle of the content folder when constructed and unmounts them all when
 * destroyed, so the object's lifetime bounds their use.
 */
#include "tests/gallery/BuiltBundles.h"

#include "runtime/device/Files.h"
#include "runtime/scene/Resources.h"

namespace Quarrow::Gallery {

using namespace Runtime;

BuiltBundles::BuiltBundles() {
    for (const auto& file : std::filesystem::directory_iterator(CONTENT "/bundles"))
        Resources::Mount(bundles.emplace_back(std::make_shared<AssetBundle>(ReadFile(file).value())));
}

BuiltBundles::~BuiltBundles() {
    for (const auto& bundle : bundles)
        Resources::Unmount(*bundle);
}

std::vector<std::string> BuiltBundles::Sprites() {
    std::vector<std::string> paths = Resources::List("bundles", ".svg");
    // Cuts after the second slash: "bundles/abc/cards/x.svg" becomes "cards/x.svg".
    for (std::string& path : paths) // which begins with "bundles/" and the bundle's id
        path.erase(0, path.find('/', path.find('/') + 1) + 1);
    std::ranges::sort(paths);
    return paths;
}

} // namespace Quarrow::Gallery
