/*
 * Holds what graphics share: their template fields, the rect that catches touches, and the way a
 * mesh gets into the draw list.
 */
#include "runtime/canvas/Graphic.h"

#include "runtime/canvas/Running.h"
#include "runtime/core/Log.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

const Registered<TouchArea> registeredGraphic;

void Graphic::Fields(FieldList& f) {
    f("color", &Graphic::color)("material", &Graphic::material);
    f("catchesTouches", &Graphic::catchesTouches)("touchSize", &Graphic::touchSize);
}

Rect Graphic::TouchRect() const {
    const Rect rect = Object().LocalRect();
    // Each axis grows by itself: a 20 x 60 rect with touchSize 40 becomes 40 x 60.
    const Vector2 size = glm::max(rect.size, touchSize);
    return {rect.Center() - size / 2.0f, size};
}

void Graphic::Paint(DrawList& list, Mesh& mesh, const Matrix4& toWorld, float alpha, const Texture* texture) const {
    // The modifiers change the mesh in place, one after another, so they must run before it is
    // added.
    ForEachRunning<IMeshModifier>(
        Object(), [&](IMeshModifier& modifier) { Guarded("ModifyMesh", [&] { modifier.ModifyMesh(mesh); }); });
    list.Add(mesh, toWorld, color.WithAlpha(color.a * alpha), texture, material.get());
}

} // namespace Quarrow::Runtime
