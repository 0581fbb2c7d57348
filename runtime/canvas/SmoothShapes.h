// Flat meshes whose edges fade over the width of one pixel, so that they glide and turn without steps.
#pragma once

#include "runtime/drawing/Mesh.h"

namespace Quarrow::Runtime {

// `pixel` is what one pixel measures along the x and y of the mesh.

void AddSmoothQuad(Mesh& mesh, const Rect& place, const Rect& uv, Vector2 pixel);

/// The side of a line that `inward`, of length 1, points to.
struct HalfPlane {
    Vector2 point, inward;
};

/// Takes away what is outside.
void CutTo(Mesh& mesh, const HalfPlane& side, Vector2 pixel);
void CutTo(Mesh& mesh, const Rect& rect, Vector2 pixel);
/// Keeps a slice about the centre. The angles are in degrees, clockwise from the top; the sweep may be negative.
void CutToSector(Mesh& mesh, Vector2 center, float start, float sweep, Vector2 pixel);

} // namespace Quarrow::Runtime
