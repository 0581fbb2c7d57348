// Flat meshes with antialiased edges, which fade over the width of one pixel, so that they move and turn without steps.
#pragma once

#include "runtime/drawing/Mesh.h"

namespace Quarrow::Runtime {

// `pixel` is the width and height of one pixel in the units of the mesh.

void AddSmoothQuad(Mesh& mesh, const Rect& place, const Rect& uv, Vector2 pixel);

/// One side of a line: the one that `inward`, of length 1, points to.
struct HalfPlane {
    Vector2 point, inward;
};

/// Cuts off what is outside.
void CutTo(Mesh& mesh, const HalfPlane& side, Vector2 pixel);
void CutTo(Mesh& mesh, const Rect& rect, Vector2 pixel);
/// Keeps a slice about the centre. The angles are in degrees, clockwise from the top; the sweep may be negative.
void CutToSector(Mesh& mesh, Vector2 center, float start, float sweep, Vector2 pixel);

} // namespace Quarrow::Runtime
