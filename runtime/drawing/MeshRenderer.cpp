/*
 * Builds a flat grid mesh from an authored area and cell count, and draws a mesh with the object's
 * transform, colour, texture and material. Nothing is drawn without a mesh.
 */
#include "runtime/drawing/MeshRenderer.h"

#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Runtime {
namespace {

const Registered<MeshRenderer> registeredMeshRenderer;

} // namespace

std::shared_ptr<AuthoredMesh> AuthoredMesh::Load(const std::string& path) {
    return LoadRecord<AuthoredMesh>("meshes/" + path);
}

void AuthoredMesh::Fields(FieldList& f) {
    f("area", &AuthoredMesh::area)("cells", &AuthoredMesh::cells);
}

void AuthoredMesh::Finish() {
    // Written as a negation so that NaN fails too. The limit keeps every index within 16 bits.
    if (!(cells.x >= 1 && cells.y >= 1 && (cells.x + 1) * (cells.y + 1) <= mostVertices))
        throw Exception("the mesh has no cells, or too many");
    const glm::ivec2 count = cells;
    for (int y = 0; y <= count.y; ++y)
        for (int x = 0; x <= count.x; ++x) {
            // The vertex about to be added is the cell's first corner. With 2 by 1 cells a row has
            // 3 vertices, so the second cell gets 1, 4, 5 and 1, 5, 2. The last column and row
            // start no cell.
            if (x < count.x && y < count.y)
                JoinCell(vertices.size(), std::size_t(count.x + 1));
            const Vector2 cell(x, y);
            vertices.push_back({{area.min + area.size * cell / Vector2(count), 0}, cell / Vector2(count), {}, cell});
        }
}

void MeshRenderer::Fields(FieldList& f) {
    PaintedDrawable::Fields(f);
    f("mesh", &MeshRenderer::mesh)("texture", &MeshRenderer::texture)("color", &MeshRenderer::color);
}

void MeshRenderer::Draw(DrawList& list) {
    if (const Mesh* shown = ownMesh.InPlaceOf(mesh.get()))
        list.Add(*shown, Object().LocalToWorld(), color, texture.get(), ShownMaterial());
}

} // namespace Quarrow::Runtime
