/*
 * Turns a length times a share into layout sizes. The two side elements measure their own object
 * and answer for one axis only, while the anchored one reads another object's size and can answer
 * for both.
 */
#include "ui/widgets/layout/ProportionalLayoutElements.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<Height2WidthLayoutElement, Width2HeightLayoutElement, AnchoredLayoutElement>
    registeredProportionalLayoutElements;

void SideLayoutElement::Fields(FieldList& f) {
    f("percent", &SideLayoutElement::percent);
}

void SideLayoutElement::SetPercent(float value) {
    // The new value is stored before the layout is requested, and setting the same value again
    // requests none.
    if (std::exchange(percent, value) != value)
        RequestLayout(Object());
}

LayoutSizes Height2WidthLayoutElement::Measure(Axis axis) {
    // A width of 200 with a share of 0.5 prefers a height of 100.
    return {.preferred = axis == Vertical ? Object().Size().x * Percent() : -1};
}

LayoutSizes Width2HeightLayoutElement::Measure(Axis axis) {
    return {.preferred = axis == Horizontal ? Object().Size().y * Percent() : -1};
}

void AnchoredLayoutElement::Fields(FieldList& f) {
    using Self = AnchoredLayoutElement;
    f("sourceRectTranform", &Self::sourceRectTranform)("ignoreLayout", &Self::ignoreLayout);
    f("minWidthPercent", &Self::minWidthPercent)("minHeightPercent", &Self::minHeightPercent);
    f("preferredWidthPercent", &Self::preferredWidthPercent)("preferredHeightPercent", &Self::preferredHeightPercent);
    f("flexibleWidthPercent", &Self::flexibleWidthPercent)("flexibleHeightPercent", &Self::flexibleHeightPercent);
}

LayoutSizes AnchoredLayoutElement::Measure(Axis axis) {
    if (!sourceRectTranform)
        return {};
    const float length = sourceRectTranform->Size()[axis];
    // The sign is tested on the share, not on the product: a share of 0 asks for a size of 0,
    // while -1 stays -1 instead of growing with the length.
    const auto share = [&](float percent) { return percent >= 0 ? length * percent : -1; };
    if (axis == Horizontal)
        return {share(minWidthPercent), share(preferredWidthPercent), share(flexibleWidthPercent)};
    return {share(minHeightPercent), share(preferredHeightPercent), share(flexibleHeightPercent)};
}

} // namespace Quarrow::Vexa
