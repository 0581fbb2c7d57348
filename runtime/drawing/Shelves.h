// Hands out places on a square texture. It fills rows, each with places of a similar height.
#pragma once

#include "runtime/core/Math.h"

#include <optional>
#include <vector>

namespace Quarrow::Runtime {

class Shelves {
public:
    explicit Shelves(int side) : side(side) {}

    /// The lower left pixel of the place, or empty if there is no room.
    std::optional<glm::ivec2> Reserve(glm::ivec2 size);
    void Clear() { shelves.clear(); }

private:
    struct Shelf {
        int y, height, used;
    };

    int side;
    std::vector<Shelf> shelves;
};

} // namespace Quarrow::Runtime
