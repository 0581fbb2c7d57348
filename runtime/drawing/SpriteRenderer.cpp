/*
 * Builds the sprite's mesh in the object's own space with the pivot at the origin, cuts it to the
 * filled part, and adds it to the draw list with the object's matrix.
 */
#include "runtime/drawing/SpriteRenderer.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {
namespace {

const Registered<SpriteRenderer> registeredSpriteRenderer;

} // namespace

void SpriteRenderer::Fields(FieldList& f) {
    PaintedDrawable::Fields(f);
    f("sprite", &SpriteRenderer::sprite)("color", &SpriteRenderer::color)("size", &SpriteRenderer::size);
    f("flipX", &SpriteRenderer::flipX)("flipY", &SpriteRenderer::flipY)("shaderData", &SpriteRenderer::shaderData);
    PartialFill::Fields(f);
}

Rect SpriteRenderer::LocalBounds() const {
    if (!sprite)
        return {};
    const Vector2 shown = size == Vector2() ? sprite->Size() / Sprite::unitsPerWorldUnit : size;
    // A 48 x 24 sprite with its pivot at (0.5, 0) covers 2 x 1 units from (-1, 0).
    return {-shown * sprite->Pivot(), shown};
}

void SpriteRenderer::Draw(DrawList& list) {
    if (!sprite || color.a <= 0 || ShowsNothing())
        return;
    Matrix4 toWorld = Object().LocalToWorld();
    // Negating an axis of the matrix mirrors about the pivot, so the place stays as it is.
    toWorld[0] *= flipX ? -1 : 1;
    toWorld[1] *= flipY ? -1 : 1;
    Mesh& mesh = list.Scratch();
    const Rect place = LocalBounds();
    const Vector2 pixelsPerUnit = list.PixelsPerUnitByAxis(toWorld);
    // The slice is in sprite units, so a border of 12 becomes half a world unit.
    const Texture* texture = sprite->AddTo(mesh, place, pixelsPerUnit, 1 / Sprite::unitsPerWorldUnit);
    CutToFill(mesh, place, 1.0f / pixelsPerUnit);
    // Comes after AddTo, which has filled uv2 with the position within the place.
    if (shaderData)
        for (Vertex& vertex : mesh.vertices)
            vertex.uv2 = *shaderData;
    list.Add(mesh, toWorld, color, texture, ShownMaterial());
}

} // namespace Quarrow::Runtime
