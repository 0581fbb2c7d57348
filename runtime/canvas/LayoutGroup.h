// The base of rows, columns and grids. A group sets its children's anchors and positions, so what is to move or slide
// goes on an object inside the child.
#pragma once

#include "runtime/canvas/ILayoutController.h"
#include "runtime/canvas/LayoutComponent.h"

namespace Quarrow::Runtime {

/// Where a group's children go when they don't fill it.
enum class Placement { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

class LayoutGroup : public LayoutComponent, public ILayoutElement, public ILayoutGroup {
public:
    /// Template fields: padding, align (default top-left)
    static void Fields(FieldList& f);

    Insets Padding() const { return padding; }
    void SetPadding(Insets value) { Change(padding, value); }

protected:
    void OnChildrenChanged() override { RequestLayout(Object()); }
    void OnChildResized() override { Layout::NoteResized(Object()); }

    /// The children that take part in the layout.
    std::vector<SceneObject*> Members() const;
    /// The size inside the padding.
    float Room(Axis axis) const { return Object().Size()[axis] - padding.Total()[axis]; }
    /// The part of the spare room that the alignment puts to the left of an item, or above it.
    float Lead(Axis axis, float spare) const;
    /// The offset counts from the padding, to the right or downwards.
    void Place(SceneObject& child, Axis axis, float offset, float size) const;

private:
    Insets padding;
    Placement align = Placement::TopLeft;
};

} // namespace Quarrow::Runtime
