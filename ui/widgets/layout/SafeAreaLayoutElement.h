// A gap in a column, as high as a safe-area inset: <SafeAreaLayoutElement edge="Bottom"/>
#pragma once

#include "runtime/canvas/LayoutComponent.h"
#include "ui/widgets/layout/SafeAreaUtil.h"

namespace Quarrow::Vexa {

class SafeAreaLayoutElement : public LayoutComponent, public ILayoutElement {
public:
    static void Fields(FieldList& f);

    float PreferredHeight() const { return SafeAreaUtil::GetInset(edge); }
    LayoutSizes Measure(Axis axis) override { return {0, axis == Vertical ? PreferredHeight() : 0, 0}; }
    int LayoutPriority() const override { return layoutPriority; }

private:
    SafeAreaEdge edge = SafeAreaEdge::Top;
    int layoutPriority = 0;
};

} // namespace Quarrow::Vexa
