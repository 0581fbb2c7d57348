// Collects what a camera is about to draw, from back to front.
#pragma once

#include "runtime/drawing/Material.h"
#include "runtime/drawing/Mesh.h"
#include "runtime/drawing/Texture.h"

namespace Quarrow::Runtime {

class Camera;

/// Works without a graphics context. Meshes with the same texture, material and clip become one draw call, unless
/// something that must be drawn between them overlaps. Textures and materials must last until the camera has drawn.
class DrawList : public Trackable {
public:
    const Camera& Viewer() const { return *viewer; }
    /// How many pixels of the picture one unit of this space takes: along its x and y axis, or the larger of the two.
    Vector2 PixelsPerUnitByAxis(const Matrix4& toWorld) const;
    float PixelsPerUnit(const Matrix4& toWorld) const;

    /// An empty mesh to build in. It is valid until the next call.
    Mesh& Scratch();
    /// Copies the mesh, with its colours multiplied by the tint. A null texture counts as white, and a null material
    /// multiplies the texture by the colours.
    void Add(const Mesh& mesh, const Matrix4& toWorld, Color tint, const Texture* texture,
             const Material* material = nullptr);

    /// Clips what is added until PopClip to the box around this rect on the screen, inside the clips pushed before.
    void PushClip(const Rect& rect, const Matrix4& toWorld);
    void PopClip();

private:
    friend class Gpu;
    friend class Renderer;

    struct PackedVertex {
        Vector3 position;
        Vector2 uv, uv2;
        glm::vec<4, std::uint8_t> color;
    };
    struct Geometry {
        std::vector<PackedVertex> vertices;
        std::vector<std::uint32_t> indices;
    };
    struct Paint {
        const Texture* texture = nullptr;
        const Material* material = nullptr;
        Rect clip;

        bool Matches(const Paint& other) const;
    };
    /// One draw call. Its boxes are in pixels.
    struct Batch {
        Paint paint;
        Rect box;
        std::vector<Rect> boxes; // one for each mesh
        std::vector<std::uint32_t> indices;

        bool Overlaps(const Rect& other) const;
    };

    void Begin(const Camera& camera);
    void End();
    std::span<const Batch> Batches() const { return {batches.data(), batchCount}; }

    /// Returns the box around the vertices, in pixels.
    Rect AddVertices(const Mesh& mesh, const Matrix4& toWorld, Color tint);
    Batch& BatchFor(const Paint& paint, const Rect& box);

    const Camera* viewer = nullptr;
    Matrix4 worldToView, worldToClip;
    Rect viewport;
    Mesh scratch;
    std::vector<Rect> clips;
    std::vector<Batch> batches; // those past batchCount are unused, and only keep their memory
    std::size_t batchCount = 0;
    Geometry geometry, before;
    std::int64_t version = 0; // goes up whenever the geometry changes
};

} // namespace Quarrow::Runtime
