/*
 * Makes contentTag settable as a field; the list passes it along with each call to its data
 * source.
 */
#include "ui/widgets/lists/HorizontalScrollContent.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<HorizontalScrollContent> registeredHorizontalScrollContent;

void HorizontalScrollContent::Fields(FieldList& f) {
    f("contentTag", &HorizontalScrollContent::contentTag);
}

} // namespace Quarrow::Vexa
