// Draws a line through points.
#pragma once

#include "runtime/drawing/Ribbon.h"

namespace Quarrow::Runtime {

class LineRenderer : public Ribbon {
public:
    std::vector<Vector3> points;
    /// If false, the points are in the object's own space and move with it.
    bool worldSpace = true;
    /// Joins the last point to the first.
    bool loop = false;

    static void Fields(FieldList& f);

    void Draw(DrawList& list) override;
};

} // namespace Quarrow::Runtime
