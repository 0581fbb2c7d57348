// Lets its object drift through its parent, and come in again on the other side.
#pragma once

#include "app/Names.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

class LoopingRectTransform : public Component {
public:
    /// In canvas units per second.
    Vector2 movementRate;
    bool movementEnabled = true;

    static void Fields(FieldList& f);

protected:
    void Update() override;
};

} // namespace Quarrow::Vexa
