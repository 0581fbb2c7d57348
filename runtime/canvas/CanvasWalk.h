// Draws a canvas's graphics, and finds those under a touch. Both skip the canvases inside it. Only for Canvas.
#pragma once

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/drawing/DrawList.h"

#include <vector>

namespace Quarrow::Runtime {

/// Skips what is transparent, clipped away, or outside the rect of the outermost canvas.
void DrawGraphics(SceneObject& canvas, const SceneObject& outermost, DrawList& list);

struct TouchedGraphic {
    SceneObject* object;
    float distance;
    int depth; // its place in the order of drawing
};

/// The viewer of an overlay is null.
std::vector<TouchedGraphic> TouchGraphics(SceneObject& canvas, Vector2 screenPoint, const Ref<Camera>& viewer);

} // namespace Quarrow::Runtime
