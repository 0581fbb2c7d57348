// Something that a canvas draws in its object's rect.
#pragma once

#include "runtime/drawing/DrawList.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Runtime {

class Graphic : public Component {
public:
    Color color;
    std::shared_ptr<Material> material;
    /// Whether a press on its rect ends here.
    bool catchesTouches = true;

    static void Fields(FieldList& f);

    /// `alpha` is that of the canvas groups above it.
    virtual void Draw(DrawList& list, const Matrix4& toWorld, float alpha) = 0;
};

} // namespace Quarrow::Runtime
