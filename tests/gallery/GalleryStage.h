// A stage that has the gallery's assets besides the game's.
#pragma once

#include "runtime/stage/Stage.h"

namespace Quarrow::Gallery {

class GalleryStage : public Testing::Stage {
public:
    explicit GalleryStage(Runtime::Vector2 screenSize = {480, 1038}) : Stage(screenSize, {}, ResourceFolders()) {}

    /// The folders of the game's assets and of the gallery's.
    static std::vector<std::filesystem::path> ResourceFolders();
};

} // namespace Quarrow::Gallery
