// A line through points.
#pragma once

#include "runtime/drawing/Ribbon.h"

namespace Quarrow::Runtime {

class LineRenderer : public Ribbon {
public:
    std::vector<Vector3> points;
    /// Off, the points move with the object.
    bool worldSpace = true;
    /// Joins the last point to the first.
    bool loop = false;

    static void Fields(FieldList& f);

    void Draw(DrawList& list) override;
};

} // namespace Quarrow::Runtime
