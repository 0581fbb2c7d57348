// Draws its object's sprite in front of those that stand lower: a unit of height adds ten to the sorting order.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/SpriteRenderer.h"

namespace Quarrow::Vexa {

/// If the object is the child of a cell, the cell's height counts.
class SpriteOrder : public Component {
public:
    /// Template fields: offset
    static void Fields(FieldList& f);

private:
    void OnCreate() override;
    void LateUpdate() override;

    int offset = 0;
    Ref<SpriteRenderer> spriteRenderer;
    Ref<SceneObject> target;
};

} // namespace Quarrow::Vexa
