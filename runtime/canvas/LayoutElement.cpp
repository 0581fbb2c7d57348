/*
 * Offers template fields and setters for size wishes that compete with those of the object's other
 * elements; a negative number makes no offer.
 */
#include "runtime/canvas/LayoutElement.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

const Registered<LayoutElement> registeredLayoutElement;

void LayoutElement::Fields(FieldList& f) {
    f("minWidth", &LayoutElement::minWidth)("minHeight", &LayoutElement::minHeight);
    f("preferredWidth", &LayoutElement::preferredWidth)("preferredHeight", &LayoutElement::preferredHeight);
    f("flexibleWidth", &LayoutElement::flexibleWidth)("flexibleHeight", &LayoutElement::flexibleHeight);
    f("priority", &LayoutElement::priority)("ignoreLayout", &LayoutElement::ignoreLayout);
}

void LayoutElement::SetMinSize(Vector2 size) {
    // Each axis is compared by itself. If both differ, RequestLayout drops the second request as a
    // repeat of the first.
    Change(minWidth, size.x);
    Change(minHeight, size.y);
}

void LayoutElement::SetPreferredSize(Vector2 size) {
    Change(preferredWidth, size.x);
    Change(preferredHeight, size.y);
}

} // namespace Quarrow::Runtime
