/*
 * Registers the safe-area gap element and lets templates set the edge it measures and its layout
 * priority.
 */
#include "ui/widgets/layout/SafeAreaLayoutElement.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<SafeAreaLayoutElement> registeredSafeAreaLayoutElement;

void SafeAreaLayoutElement::Fields(FieldList& f) {
    f("edge", &SafeAreaLayoutElement::edge)("layoutPriority", &SafeAreaLayoutElement::layoutPriority);
}

} // namespace Quarrow::Vexa
