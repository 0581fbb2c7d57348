// Which vertices of a grid mesh are near which of its grid points, so that a glow needs no geometry during a game.
#pragma once

#include "runtime/core/Math.h"

#include <vector>

namespace Quarrow::Vexa::Theme {

struct VertexGridPoint {
    int index = 0;            // of the vertex in its mesh
    float colorIntensity = 0; // its distance from the grid point, as a share of the glow's radius
};

struct VerticesData {
    Runtime::Vector2 key; // the grid point, a pair of whole numbers
    VertexGridPoint data;
};

struct GridVertexData {
    std::vector<VerticesData> verticesData; // an entry for each vertex within the radius of each grid point
};

} // namespace Quarrow::Vexa::Theme
