/*
 * Appends the gallery's own asset folder to the base stage's list, which comes first.
 */
#include "tests/gallery/GalleryStage.h"

namespace Quarrow::Gallery {

std::vector<std::filesystem::path> GalleryStage::ResourceFolders() {
    std::vector<std::filesystem::path> folders = Stage::ResourceFolders();
    folders.push_back(ASSETS);
    return folders;
}

} // namespace Quarrow::Gallery
