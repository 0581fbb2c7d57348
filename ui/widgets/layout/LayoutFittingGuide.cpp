/*
 * Notes the object's size as the layout arranges it, or the preferred size for an axis that isn't
 * fitted.
 */
#include "ui/widgets/layout/LayoutFittingGuide.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<LayoutFittingGuide> registeredLayoutFittingGuide;

void LayoutFittingGuide::Fields(FieldList& f) {
    f("preferredWidth", &LayoutFittingGuide::preferredWidth)("preferredHeight", &LayoutFittingGuide::preferredHeight);
    f("fitWidth", &LayoutFittingGuide::fitWidth)("fitHeight", &LayoutFittingGuide::fitHeight);
}

void LayoutFittingGuide::Arrange(Axis axis) {
    // Each call fills in one axis, so both values belong to the same layout only after both
    // passes.
    if (axis == Horizontal)
        fitted.x = fitWidth ? Object().Size().x : preferredWidth;
    else
        fitted.y = fitHeight ? Object().Size().y : preferredHeight;
}

} // namespace Quarrow::Vexa
