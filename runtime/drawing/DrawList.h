// What one camera is about to draw, from back to front.
#pragma once

#include "runtime/drawing/Material.h"
#include "runtime/drawing/Mesh.h"
#include "runtime/drawing/Texture.h"

namespace Quarrow::Runtime {

class Camera;

/// Needs no graphics context. Neighbours with the same texture, material and clip become one draw call.
class DrawList {
public:
    const Camera& Viewer() const;
    /// How many pixels of the picture one unit of that space takes.
    float PixelsPerUnit(const Matrix4& toWorld) const;

    /// An empty mesh to build in, which holds until the next call.
    Mesh& Scratch();
    /// Copies the mesh, with its colours multiplied by the tint. No texture is plain white; no material multiplies the
    /// texture by the colours.
    void Add(const Mesh& mesh, const Matrix4& toWorld, Color tint, const Texture* texture,
             const Material* material = nullptr);

    /// Cuts what follows to the box around this rect on the screen, inside the clips before it.
    void PushClip(const Rect& rect, const Matrix4& toWorld);
    void PopClip();
};

} // namespace Quarrow::Runtime
