/*
 * Lays children out in a row or a column with the same code, which asks whether an axis is the
 * line's direction. Claims gathers what each child asks for, Measure adds the claims up into the
 * group's own wish, and Arrange shares out the real room among them.
 */
#include "runtime/canvas/LineLayoutGroup.h"

#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Runtime {

const Registered<HorizontalLayoutGroup, VerticalLayoutGroup> registeredLineLayoutGroup;

/// What one child asks of the line along one axis.
struct LineLayoutGroup::Claim {
    SceneObject* child;
    LayoutSizes sizes;
    std::optional<float> ownSize; // when it stays so, whatever room it is given
};

void LineLayoutGroup::Fields(FieldList& f) {
    LayoutGroup::Fields(f);
    f("spacing", &LineLayoutGroup::spacing);
    f("childWidth", &LineLayoutGroup::childWidth)("childHeight", &LineLayoutGroup::childHeight);
}

LayoutSizes LineLayoutGroup::Measure(Axis axis) {
    const LayoutSizes total = Total(Claims(axis), axis);
    const float padding = Padding().Total()[axis];
    return {total.min + padding, total.preferred + padding, total.flexible};
}

void LineLayoutGroup::Arrange(Axis axis) {
    // Spread claims arrive without a flexible weight and get 1 below, so that each slot grows by
    // the same share.
    std::vector<Claim> claims = Claims(axis);
    // Only here: filling its own room doesn't make a group ask for more.
    if (const ChildSize sizing = ChildSizing(axis); sizing != ChildSize::Keep && sizing != ChildSize::Preferred)
        for (Claim& claim : claims)
            claim.sizes.flexible = sizing == ChildSize::Equal ? 1 : std::max(claim.sizes.flexible, 1.0f);
    if (axis == direction)
        ArrangeAlong(claims);
    else
        ArrangeAcross(claims, axis);
}

LineLayoutGroup::Claim LineLayoutGroup::ClaimOf(SceneObject& child, Axis axis) const {
    std::optional<float> ownSize = Layout::DrivenSize(child, axis);
    if (!ownSize && (ChildSizing(axis) == ChildSize::Keep || ChildSizing(axis) == ChildSize::Spread))
        ownSize = child.Size()[axis];
    if (ownSize)
        return {&child, {*ownSize, *ownSize, 0}, ownSize};
    const MeasuredSizes sizes = Layout::Measure(child, axis);
    // Wanted lifts the preferred size to at least the minimum, so that the step from one to the
    // other is never negative.
    return {&child, {sizes.min.value, sizes.Wanted(), sizes.flexible.value}, {}};
}

std::vector<LineLayoutGroup::Claim> LineLayoutGroup::Claims(Axis axis) const {
    std::vector<Claim> claims;
    for (SceneObject* child : Members())
        claims.push_back(ClaimOf(*child, axis));
    if (ChildSizing(axis) == ChildSize::Equal) {
        // Passing the other axis makes Total take the largest of each size instead of the sum.
        const LayoutSizes largest = Total(claims, direction == Horizontal ? Vertical : Horizontal);
        for (Claim& claim : claims)
            claim.sizes = largest;
    }
    return claims;
}

/// The sum along the line, with the spacing; the largest across it.
LayoutSizes LineLayoutGroup::Total(const std::vector<Claim>& claims, Axis axis) const {
    // An empty line has no gaps; without the check, its unsigned size minus one would wrap round.
    const float gaps = axis == direction && !claims.empty() ? spacing * float(claims.size() - 1) : 0;
    LayoutSizes total{gaps, gaps, 0};
    for (const Claim& claim : claims)
        for (const auto size : {&LayoutSizes::min, &LayoutSizes::preferred, &LayoutSizes::flexible})
            total.*size =
                axis == direction ? total.*size + claim.sizes.*size : std::max(total.*size, claim.sizes.*size);
    return total;
}

void LineLayoutGroup::ArrangeAlong(const std::vector<Claim>& claims) const {
    const LayoutSizes total = Total(claims, direction);
    const float room = Room(direction);
    const float give = total.preferred - total.min;
    // Two children of 40 to 100 with a spacing of 10 total 90 to 210. A room of 150 grants half
    // the difference, so each slot is 70. Where minimum and preferred are equal, the division is
    // skipped.
    const float granted = give > 0 ? std::clamp((room - total.min) / give, 0.0f, 1.0f) : 0;
    const float spare = room - Lerp(total.min, total.preferred, granted);
    const float sparePerWeight = spare > 0 && total.flexible > 0 ? spare / total.flexible : 0;

    // Flexible children use up the spare room and leave 0 to align; without them, it shifts the
    // whole line.
    float offset = Lead(direction, spare - sparePerWeight * total.flexible);
    for (const auto& [child, sizes, ownSize] : claims) {
        const float slot = Lerp(sizes.min, sizes.preferred, granted) + sizes.flexible * sparePerWeight;
        const float size = ownSize.value_or(slot);
        // A child with its own size is aligned within its slot: centred, 50 in a slot of 130
        // starts 40 in.
        Place(*child, direction, offset + Lead(direction, slot - size), size);
        offset += slot + spacing;
    }
}

void LineLayoutGroup::ArrangeAcross(const std::vector<Claim>& claims, Axis axis) const {
    const float room = Room(axis);
    for (const auto& [child, sizes, ownSize] : claims) {
        // The minimum holds even beyond the room: for an inflexible child of 40 to 200, a room of
        // 120 gives 120 and one of 30 gives 40.
        const float size =
            ownSize.value_or(std::max(sizes.min, sizes.flexible > 0 ? room : std::min(sizes.preferred, room)));
        Place(*child, axis, Lead(axis, room - size), size);
    }
}

} // namespace Quarrow::Runtime
