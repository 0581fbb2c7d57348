/*
 * Draws a texture, or a plain rectangle if there is none, as one smooth quad over the object's
 * rect.
 */
#include "runtime/canvas/RawImage.h"

#include "runtime/drawing/SmoothShapes.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

const Registered<RawImage> registeredRawImage;

void RawImage::Fields(FieldList& f) {
    Graphic::Fields(f);
    f("uvRect", &RawImage::uvRect);
}

void RawImage::Draw(DrawList& list, const Matrix4& toWorld, float alpha) {
    const Rect rect = Object().LocalRect();
    if (rect.IsEmpty())
        return;
    Mesh& mesh = list.Scratch();
    // The last argument is the size of one pixel in local units, along each axis.
    AddSmoothQuad(mesh, rect, uvRect, 1.0f / list.PixelsPerUnitByAxis(toWorld));
    Paint(list, mesh, toWorld, alpha, texture.get());
}

} // namespace Quarrow::Runtime
