// Draws a mesh in the world.
#pragma once

#include "runtime/drawing/Drawable.h"

namespace Quarrow::Runtime {

/// A grid from meshes/<path>.xml, or one that is written as an element:
///
///     <mesh area="0 0 10 20" cells="10 20"/>
///
/// It has a vertex at each corner of its cells, row after row from the lower left one. The uv runs from 0 to 1, and the
/// uv2 counts the cells.
class AuthoredMesh : public Mesh {
public:
    static std::shared_ptr<AuthoredMesh> Load(const std::string& path);
    static void Fields(FieldList& f);
    void Finish();

private:
    Rect area;
    Vector2 cells;
};

/// The texture is multiplied by the colours of the vertices, by `color` and by the material's "_Color".
class MeshRenderer : public PaintedDrawable {
public:
    std::shared_ptr<const AuthoredMesh> mesh;
    std::shared_ptr<const Texture> texture;
    Color color;

    static void Fields(FieldList& f);

    /// A copy of the mesh for this component alone, which may change in every frame. It is drawn until `mesh` changes.
    Mesh& OwnMesh() { return ownMesh.Of(mesh); }
    void Draw(DrawList& list) override;

private:
    OwnCopy<Mesh> ownMesh;
};

} // namespace Quarrow::Runtime
