// Layout elements that ask for a share of a length: of the object's own other side, or of another object's sides. A
// share of 1 is the whole length.
#pragma once

#include "app/Names.h"
#include "runtime/canvas/ILayoutElement.h"
#include "runtime/canvas/LayoutComponent.h"

#include <limits>

namespace Quarrow::Vexa {

/// The base of the two below. They decide over all other elements on their object.
class SideLayoutElement : public Component, public ILayoutElement {
public:
    static void Fields(FieldList& f);

    float Percent() const { return percent; }
    void SetPercent(float value);

    int LayoutPriority() const override { return std::numeric_limits<int>::max(); }

private:
    float percent = 1;
};

/// Prefers a height that is a share of the object's width.
class Height2WidthLayoutElement : public SideLayoutElement {
public:
    LayoutSizes Measure(Axis axis) override;
};

/// Prefers a width that is a share of the object's height. Widths are settled before heights, so this is the height
/// that the last layout gave.
class Width2HeightLayoutElement : public SideLayoutElement {
public:
    LayoutSizes Measure(Axis axis) override;
};

/// Asks for shares of another object's width and height:
///
///     <AnchoredLayoutElement sourceRectTranform="#Panel" preferredWidthPercent=".5"/>
class AnchoredLayoutElement : public LayoutComponent, public ILayoutElement {
public:
    /// Template fields: sourceRectTranform, ignoreLayout, and minWidthPercent, preferredWidthPercent,
    /// flexibleWidthPercent, and so for Height. A negative share, the default, leaves that size to others.
    static void Fields(FieldList& f);

    void SetSourceRectTranform(const Ref<SceneObject>& value) { Change(sourceRectTranform, value); }
    void SetIgnoreLayout(bool value) { Change(ignoreLayout, value); }

    LayoutSizes Measure(Axis axis) override;
    int LayoutPriority() const override { return 1; }
    bool IgnoresLayout() const override { return ignoreLayout; }

protected:
    void OnParentChanged() override { RequestLayout(Object()); }

private:
    Ref<SceneObject> sourceRectTranform;
    bool ignoreLayout = false;
    float minWidthPercent = -1, preferredWidthPercent = -1, flexibleWidthPercent = -1;
    float minHeightPercent = -1, preferredHeightPercent = -1, flexibleHeightPercent = -1;
};

} // namespace Quarrow::Vexa
