/*
 * Moves the points of a line into world space and hands them to Ribbon, which draws along them.
 */
#include "runtime/drawing/LineRenderer.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {
namespace {

const Registered<LineRenderer> registeredLineRenderer;

} // namespace

void LineRenderer::Fields(FieldList& f) {
    Ribbon::Fields(f);
    f("points", &LineRenderer::points)("worldSpace", &LineRenderer::worldSpace)("loop", &LineRenderer::loop);
}

void LineRenderer::Draw(DrawList& list) {
    const Matrix4 toWorld = worldSpace ? Matrix4(1) : Object().LocalToWorld();
    // Works on a copy, because transforming the stored points in place would move them further
    // with every draw.
    std::vector<Vector3> path = points;
    for (Vector3& point : path)
        point = TransformPoint(toWorld, point);
    DrawAlong(list, std::move(path), loop);
}

} // namespace Quarrow::Runtime
