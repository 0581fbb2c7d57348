// Records the size that the layout gives its object, so that other things can be sized by it.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Vexa {

class LayoutFittingGuide : public LayoutComponent, public ILayoutController {
public:
    /// Whether the size along this axis is recorded. If not, the preferred size takes its place.
    bool fitWidth = true, fitHeight = true;
    float preferredWidth = 0, preferredHeight = 0;

    static void Fields(FieldList& f);

    // The recorded size, as of the last layout.
    float FittedWidth() const { return fitted.x; }
    float FittedHeight() const { return fitted.y; }

    void Arrange(Axis axis) override;

private:
    Vector2 fitted;
};

} // namespace Quarrow::Vexa
