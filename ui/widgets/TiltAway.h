// Fans out the children of a horizontal layout group like cards in a hand. A child with this component is rotated and
// shifted vertically, according to its distance from the group's pivot.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Vexa {

class TiltAway : public LayoutComponent, public ILayoutController {
public:
    /// The distance at which a child would be upside down. 0 switches the effect off.
    float distanceForHalfRotation = 1000;
    /// How far down a child is shifted when it is rotated by 90 degrees.
    float sinkFactor = -100;

    static void Fields(FieldList& f);

    void Arrange(Axis axis) override;
};

} // namespace Quarrow::Vexa
