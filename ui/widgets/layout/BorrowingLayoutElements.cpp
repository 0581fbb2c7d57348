/*
 * Reports sizes that are measured on other objects. FirstEnabledLayoutElement looks for its source
 * in each Update and reads the height from it in Measure, while CoalescedLayoutElement remembers
 * nothing and asks all its objects each time.
 */
#include "ui/widgets/layout/BorrowingLayoutElements.h"

#include "runtime/scene/FieldList.h"

#include <algorithm>

namespace Quarrow::Vexa {

const Registered<FirstEnabledLayoutElement, CoalescedLayoutElement> registeredBorrowingLayoutElements;

void FirstEnabledLayoutElement::Fields(FieldList& f) {
    f("layoutElements", &FirstEnabledLayoutElement::layoutElements);
}

void FirstEnabledLayoutElement::Update() {
    const auto source = std::ranges::find_if(layoutElements, [](const Ref<SceneObject>& object) {
        return object && object->IsActive() && object->GetComponent<ILayoutElement>();
    });
    // If no object qualifies, the last source stays, and with it the height.
    if (source != layoutElements.end())
        Change(lastUsedElement, *source);
}

LayoutSizes FirstEnabledLayoutElement::Measure(Axis axis) {
    if (axis == Horizontal || !lastUsedElement)
        return {};
    if (lastUsedElement->IsActive())
        heights = lastUsedElement->GetComponent<ILayoutElement>()->Measure(Vertical);
    // The source's flexible height isn't passed on.
    return {heights.min, heights.preferred};
}

void CoalescedLayoutElement::Fields(FieldList& f) {
    f("elements", &CoalescedLayoutElement::elements);
}

LayoutSizes CoalescedLayoutElement::Measure(Axis axis) {
    LayoutSizes largest;
    for (const Ref<SceneObject>& object : elements) {
        // A missing object, or one without a layout element, counts with default sizes.
        const Ref<ILayoutElement> element = object ? object->GetComponent<ILayoutElement>() : nullptr;
        const LayoutSizes sizes = element ? element->Measure(axis) : LayoutSizes();
        // Each size is compared by itself, so they can come from different objects: min 10,
        // preferred 80 and min 30, preferred 50 make min 30, preferred 80.
        for (const auto size : {&LayoutSizes::min, &LayoutSizes::preferred, &LayoutSizes::flexible})
            largest.*size = std::max(largest.*size, sizes.*size);
    }
    return largest;
}

} // namespace Quarrow::Vexa
