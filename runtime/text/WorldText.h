// A label in the world. Lettering.h has its functions, and TextStyle.h its attributes.
#pragma once

#include "runtime/drawing/Drawable.h"
#include "runtime/text/Lettering.h"

namespace Quarrow::Runtime {

/// Lengths are in canvas units, as for sprites: at size 24, an em is as long as a cell of the board. The text is placed
/// in the object's rect, which is in world units, or about the object's position if there is no rect.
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
