// A canvas's two walks over its tree, which leave out the canvases inside it. Only for Canvas.
#pragma once

#include "runtime/canvas/ScreenSpace.h"
#include "runtime/drawing/DrawList.h"

#include <vector>

namespace Quarrow::Runtime {

/// Leaves out what is transparent, clipped away, or off the rect of the outermost canvas.
void DrawGraphics(SceneObject& canvas, const SceneObject& outermost, DrawList& list);

struct TouchedGraphic {
    SceneObject* object;
    float distance;
    int depth; // its place in the order of drawing
};

std::vector<TouchedGraphic> TouchGraphics(SceneObject& canvas, const Ray& ray);

} // namespace Quarrow::Runtime
