// Notes the size that the layout gives its object, for those who size other things by it.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Vexa {

class LayoutFittingGuide : public LayoutComponent, public ILayoutController {
public:
    /// Along an axis that doesn't fit, the preferred size is noted instead.
    bool fitWidth = true, fitHeight = true;
    float preferredWidth = 0, preferredHeight = 0;

    static void Fields(FieldList& f);

    // As of the last layout.
    float FittedWidth() const { return fitted.x; }
    float FittedHeight() const { return fitted.y; }

    void Arrange(Axis axis) override;

private:
    Vector2 fitted;
};

} // namespace Quarrow::Vexa
