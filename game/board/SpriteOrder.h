// Draws the sprite of its object over those that stand lower, at ten sorting orders a unit.
#pragma once

#include "app/Names.h"
#include "runtime/drawing/SpriteRenderer.h"

namespace Quarrow::Vexa {

/// A sprite directly below a cell counts with that cell's height.
class SpriteOrder : public Component {
public:
    /// offset
    static void Fields(FieldList& f);

private:
    void OnCreate() override;
    void LateUpdate() override;

    int offset = 0;
    Ref<SpriteRenderer> spriteRenderer;
    Ref<SceneObject> target;
};

} // namespace Quarrow::Vexa
