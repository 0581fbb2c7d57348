// A mesh of triangles, which is the form in which everything is drawn.
#pragma once

#include "runtime/core/Color.h"
#include "runtime/core/Math.h"

#include <cstdint>
#include <vector>

namespace Quarrow::Runtime {

struct Vertex {
    Vector3 position;
    Vector2 uv;
    Color color;
    Vector2 uv2; // the material's shader may use this for anything
};

struct Mesh {
    static constexpr std::size_t mostVertices = 65536;

    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> indices; // three for each triangle, which is drawn from both sides

    void Clear() {
        vertices.clear();
        indices.clear();
    }
    /// The vertices are added in the order lower left, upper left, upper right, lower right.
    void AddQuad(const Rect& place, const Rect& uv, Color color = {}) {
        for (const int corner : {0, 1, 2, 0, 2, 3})
            indices.push_back(std::uint16_t(vertices.size() + corner));
        for (const Vector2& corner : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)})
            vertices.push_back({Vector3(place.At(corner), 0), uv.At(corner), color, {}});
    }
    /// Adds the two triangles of a cell in a grid of vertices, which are stored row after row. `corner` is the index of
    /// the cell's first vertex.
    void JoinCell(std::size_t corner, std::size_t rowLength) {
        const std::size_t above = corner + rowLength;
        for (const std::size_t index : {corner, above, above + 1, corner, above + 1, corner + 1})
            indices.push_back(std::uint16_t(index));
    }
};

} // namespace Quarrow::Runtime
