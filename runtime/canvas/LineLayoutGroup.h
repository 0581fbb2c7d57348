// Arranges children in a row or a column:
//
//     <VerticalLayoutGroup padding="16 12" spacing="5" childWidth="expand" childHeight="preferred"/>
//     <HorizontalLayoutGroup spacing="8" align="center"/>
#pragma once

#include "runtime/canvas/LayoutGroup.h"

namespace Quarrow::Runtime {

/// How a line sizes its children along one axis. A child with a fitter for that axis keeps the fitter's size.
enum class ChildSize {
    Keep,      // as they are
    Spread,    // as they are, each aligned within an equal share of the spare room
    Preferred, // what their elements prefer, down to their minimum when room is short; flexible ones share the rest
    Expand,    // the same, with every child flexible
    Equal      // all alike, filling the room
};

class LineLayoutGroup : public LayoutGroup {
public:
    /// Template fields: spacing, childWidth and childHeight (default keep)
    static void Fields(FieldList& f);

    /// May be negative, so that children overlap.
    float Spacing() const { return spacing; }
    void SetSpacing(float value) { Change(spacing, value); }
    ChildSize ChildSizing(Axis axis) const { return axis == Horizontal ? childWidth : childHeight; }

    LayoutSizes Measure(Axis axis) override;
    void Arrange(Axis axis) override;

protected:
    explicit LineLayoutGroup(Axis direction) : direction(direction) {}

private:
    struct Claim;

    Claim ClaimOf(SceneObject& child, Axis axis) const;
    std::vector<Claim> Claims(Axis axis) const;
    LayoutSizes Total(const std::vector<Claim>& claims, Axis axis) const;
    void ArrangeAlong(const std::vector<Claim>& claims) const;
    void ArrangeAcross(const std::vector<Claim>& claims, Axis axis) const;

    const Axis direction;
    float spacing = 0;
    ChildSize childWidth = ChildSize::Keep, childHeight = ChildSize::Keep;
};

/// From left to right.
class HorizontalLayoutGroup : public LineLayoutGroup {
public:
    HorizontalLayoutGroup() : LineLayoutGroup(Horizontal) {}
};

/// From the top down.
class VerticalLayoutGroup : public LineLayoutGroup {
public:
    VerticalLayoutGroup() : LineLayoutGroup(Vertical) {}
};

} // namespace Quarrow::Runtime
