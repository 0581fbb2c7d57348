// Sets what room an object wants in a group, over the wishes of its text, image or own group:
//
//     <LayoutElement preferredHeight="46" flexibleWidth="1"/>     <LayoutElement ignoreLayout="true"/>
#pragma once

#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Runtime {

/// A negative size, the default, leaves that size to the object's other elements.
class LayoutElement : public LayoutComponent, public ILayoutElement {
public:
    /// Template fields: minWidth, preferredWidth, flexibleWidth, and so for Height; priority (default 1), ignoreLayout
    static void Fields(FieldList& f);

    Vector2 MinSize() const { return {minWidth, minHeight}; }
    void SetMinSize(Vector2 size);
    Vector2 PreferredSize() const { return {preferredWidth, preferredHeight}; }
    void SetPreferredSize(Vector2 size);
    Vector2 FlexibleSize() const { return {flexibleWidth, flexibleHeight}; }

    LayoutSizes Measure(Axis axis) override { return {MinSize()[axis], PreferredSize()[axis], FlexibleSize()[axis]}; }
    int LayoutPriority() const override { return priority; }
    void SetLayoutPriority(int value) { Change(priority, value); }
    bool IgnoresLayout() const override { return ignoreLayout; }
    void SetIgnoresLayout(bool value) { Change(ignoreLayout, value); }

private:
    float minWidth = -1, preferredWidth = -1, flexibleWidth = -1;
    float minHeight = -1, preferredHeight = -1, flexibleHeight = -1;
    int priority = 1;
    bool ignoreLayout = false;
};

} // namespace Quarrow::Runtime
