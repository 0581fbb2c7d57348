/*
 * Turns meshes into one shared vertex list and a few batches of indices, one for each draw call.
 * Begin fixes the camera's matrices and viewport, on which all other steps depend. Add then
 * transforms, culls and clips each mesh and picks its batch, and End joins the indices in batch
 * order. The geometry of the previous picture is kept for comparison, so that the version rises
 * only when something has changed.
 */
#include "runtime/drawing/DrawList.h"

#include "runtime/drawing/Atlas.h"
#include "runtime/drawing/Camera.h"

#include <algorithm>
#include <cstring>
#include <limits>

namespace Quarrow::Runtime {
namespace {

// These bound the search for an earlier batch to join.
constexpr std::size_t mostBatchesPassed = 12, mostBoxesCompared = 64;

bool Overlap(const Rect& a, const Rect& b) {
    return !a.Intersection(b).IsEmpty();
}

bool Covers(const Rect& outer, const Rect& inner) {
    return outer.min.x <= inner.min.x && outer.min.y <= inner.min.y && outer.Max().x >= inner.Max().x
           && outer.Max().y >= inner.Max().y;
}

std::uint8_t ToByte(float share) {
    return std::uint8_t(share > 0 ? (share < 1 ? share * 255 + 0.5f : 255) : 0);
}

template <class T>
bool SameBytes(const std::vector<T>& a, const std::vector<T>& b) {
    // The check for empty vectors keeps null pointers away from memcmp.
    return a.size() == b.size() && (a.empty() || std::memcmp(a.data(), b.data(), a.size() * sizeof(T)) == 0);
}

} // namespace

bool DrawList::Paint::Matches(const Paint& other) const {
    return texture == other.texture && clip == other.clip
           && (material == other.material || (material && other.material && *material == *other.material));
}

bool DrawList::Batch::Overlaps(const Rect& other) const {
    // Past 64 boxes only the outer box counts. That may report an overlap where there is none,
    // which costs a draw call but never breaks the order.
    return Overlap(box, other) && (boxes.size() > mostBoxesCompared || std::ranges::any_of(boxes, [&](const Rect& one) {
                                       return Overlap(one, other);
                                   }));
}

void DrawList::Begin(const Camera& camera) {
    viewer = &camera;
    worldToView = camera.WorldToView();
    worldToClip = camera.Projection() * worldToView;
    viewport = camera.PixelRect();
    clips.assign(1, viewport);
    batchCount = 0;
    // The last picture becomes the one to compare with, and the older buffers are reused for the
    // new one.
    std::swap(geometry, before);
    geometry.vertices.clear();
    geometry.indices.clear();
}

void DrawList::End() {
    for (const Batch& batch : Batches())
        geometry.indices.insert(geometry.indices.end(), batch.indices.begin(), batch.indices.end());
    if (!SameBytes(geometry.vertices, before.vertices) || !SameBytes(geometry.indices, before.indices))
        ++version;
}

Vector2 DrawList::PixelsPerUnitByAxis(const Matrix4& toWorld) const {
    // An origin behind the near plane is measured at that plane, which keeps the height below from
    // reaching zero or turning negative.
    const float distance = viewer->orthographic ? 0 : std::max((worldToView * toWorld[3]).z, viewer->nearPlane);
    // With 1080 pixels and an orthographicSize of 14, a unit takes 1080 / 28, about 38.6 pixels,
    // and twice that at a scale of 2.
    return Vector2(glm::length(Vector3(toWorld[0])), glm::length(Vector3(toWorld[1])))
           * (viewport.size.y / viewer->ViewHeight(distance));
}

float DrawList::PixelsPerUnit(const Matrix4& toWorld) const {
    const Vector2 pixels = PixelsPerUnitByAxis(toWorld);
    return std::max(pixels.x, pixels.y);
}

Mesh& DrawList::Scratch() {
    scratch.Clear();
    return scratch;
}

void DrawList::Add(const Mesh& mesh, const Matrix4& toWorld, Color tint, const Texture* texture,
                   const Material* material) {
    if (mesh.indices.empty() || tint.a <= 0)
        return;
    const auto first = std::uint32_t(geometry.vertices.size());
    const Rect box = AddVertices(mesh, toWorld, tint).Intersection(viewport);
    const Rect visible = box.Intersection(clips.back());
    if (visible.IsEmpty()) {
        // Takes back the vertices just added, as no index will refer to them.
        geometry.vertices.resize(first);
        return;
    }
    // Pointing plain meshes at the page's white spot lets them join batches of small sprites.
    // Before the page exists, the texture stays null.
    if (!texture && !material && (texture = Atlas::Current().Page()))
        for (PackedVertex& vertex : std::span(geometry.vertices).subspan(first))
            vertex.uv = Atlas::whiteUv;

    // A clip that cuts nothing off is replaced by the viewport, so that meshes under different
    // clips can still share a batch.
    Batch& batch = BatchFor({texture, material, Covers(clips.back(), box) ? viewport : clips.back()}, visible);
    batch.box = batch.box.Union(visible);
    batch.boxes.push_back(visible);
    for (const std::uint16_t index : mesh.indices)
        batch.indices.push_back(first + index);
}

Rect DrawList::AddVertices(const Mesh& mesh, const Matrix4& toWorld, Color tint) {
    const Vector3 x = toWorld[0], y = toWorld[1], z = toWorld[2], origin = toWorld[3];
    Vector3 low(std::numeric_limits<float>::max()), high = -low;
    for (const Vertex& vertex : mesh.vertices) {
        const Vector3 position = origin + x * vertex.position.x + y * vertex.position.y + z * vertex.position.z;
        const Color color = vertex.color * tint;
        geometry.vertices.push_back(
            {position, vertex.uv, vertex.uv2, {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)}});
        low = glm::min(low, position);
        high = glm::max(high, position);
    }
    // In perspective no tight box is worked out. The mesh counts as filling the viewport, so it
    // overlaps everything visible.
    if (!viewer->orthographic)
        return viewport;
    const Vector2 center = worldToClip * Vector4((low + high) / 2.0f, 1);
    Vector2 extent;
    for (int axis = 0; axis < 3; ++axis)
        extent += glm::abs(Vector2(worldToClip[axis])) * (high[axis] - low[axis]) / 2.0f;
    // Clip space runs from -1 to 1, so half an extent there equals the full share of the viewport:
    // centre 0 and extent 1 give the whole viewport.
    return {viewport.At((center - extent + 1.0f) / 2.0f), viewport.size * extent};
}

DrawList::Batch& DrawList::BatchFor(const Paint& paint, const Rect& box) {
    // Joining an earlier batch draws the mesh beneath all batches passed on the way, so the search
    // stops at the first that overlaps it. Overlapping the matching batch itself is harmless,
    // since the mesh goes to its end.
    for (std::size_t passed = 0; passed < std::min(batchCount, mostBatchesPassed); ++passed) {
        Batch& batch = batches[batchCount - 1 - passed];
        if (batch.paint.Matches(paint))
            return batch;
        if (batch.Overlaps(box))
            break;
    }
    if (batchCount == batches.size())
        batches.emplace_back();
    Batch& batch = batches[batchCount++];
    batch.paint = paint;
    batch.box = box;
    batch.boxes.clear();
    batch.indices.clear();
    return batch;
}

void DrawList::PushClip(const Rect& rect, const Matrix4& toWorld) {
    // Edges often lie in the very middle of a pixel, where a moving camera's rounding errors would make them flicker.
    constexpr float nudge = 0.01f;
    const Matrix4 toClip = worldToClip * toWorld;
    const auto pixel = [&](Vector2 corner) {
        const Vector4 point = toClip * Vector4(rect.At(corner), 0, 1);
        // An edge at 10.4999 or 10.5001 becomes 11 either way, since the nudge lifts both above
        // 10.5.
        return Rect{glm::round(viewport.At((Vector2(point) / point.w + 1.0f) / 2.0f) + nudge), {}};
    };
    // All four corners are needed because the rect may be turned. An empty result is pushed too,
    // so that each PopClip still matches its push.
    clips.push_back(
        pixel({0, 0}).Union(pixel({0, 1})).Union(pixel({1, 1})).Union(pixel({1, 0})).Intersection(clips.back()));
}

void DrawList::PopClip() {
    // The viewport at the bottom must stay, because Add and PushClip read the last clip unchecked.
    if (clips.size() > 1)
        clips.pop_back();
}

} // namespace Quarrow::Runtime
