// Fans out the children of a horizontal layout group like cards in a hand: each that has one turns and leaves the line
// by its distance from the group's pivot.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Vexa {

class TiltAway : public LayoutComponent, public ILayoutController {
public:
    /// How far to the side it would stand on its head. 0 switches it off.
    float distanceForHalfRotation = 1000;
    /// How far it has sunk at a quarter turn.
    float sinkFactor = -100;

    static void Fields(FieldList& f);

    void Arrange(Axis axis) override;
};

} // namespace Quarrow::Vexa
