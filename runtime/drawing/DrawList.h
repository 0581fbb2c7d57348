// What one camera is about to draw, from back to front.
#pragma once

#include "runtime/drawing/Material.h"
#include "runtime/drawing/Mesh.h"
#include "runtime/drawing/Texture.h"

namespace Quarrow::Runtime {

class Camera;

/// Needs no graphics context. Meshes with the same texture, material and clip become one draw call, unless something
/// that must lie between them overlaps. Textures and materials must last until the camera has drawn.
class DrawList : public Trackable {
public:
    const Camera& Viewer() const { return *viewer; }
    /// How many pixels of the picture one unit of that space takes: along its x and y, and the larger of the two.
    Vector2 PixelsPerUnitByAxis(const Matrix4& toWorld) const;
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
        std::vector<Rect> boxes; // of each mesh
        std::vector<std::uint32_t> indices;

        bool Overlaps(const Rect& other) const;
    };

    void Begin(const Camera& camera);
    void End();
    std::span<const Batch> Batches() const { return {batches.data(), batchCount}; }

    /// Gives the box around the vertices, in pixels.
    Rect AddVertices(const Mesh& mesh, const Matrix4& toWorld, Color tint);
    Batch& BatchFor(const Paint& paint, const Rect& box);

    const Camera* viewer = nullptr;
    Matrix4 worldToView, worldToClip;
    Rect viewport;
    Mesh scratch;
    std::vector<Rect> clips;
    std::vector<Batch> batches; // those past the count only keep their memory
    std::size_t batchCount = 0;
    Geometry geometry, before;
    std::int64_t version = 0; // of the geometry
};

} // namespace Quarrow::Runtime
