// A label in the world. Lettering.h has most of what it can do, TextStyle.h its attributes.
#pragma once

#include "runtime/drawing/Drawable.h"
#include "runtime/text/Lettering.h"

namespace Quarrow::Runtime {

/// Measures in canvas units as sprites do: at size 24 an em is one cell of the board. It keeps to its object's rect,
/// which is in world units; without one it is aligned about the object's position.
class WorldText : public Drawable, public Lettering {
public:
    Color color;
    std::shared_ptr<Material> material;

    static void Fields(FieldList& f);

    void Draw(DrawList& list) override;

private:
    Rect TextRect() const override;
    const Material* SharedMaterial() const override { return material.get(); }
};

} // namespace Quarrow::Runtime
