/*
 * Registers the clip component and lets templates set its padding.
 */
#include "runtime/canvas/RectClip.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

const Registered<RectClip> registeredRectClip;

void RectClip::Fields(FieldList& f) {
    f("padding", &RectClip::padding);
}

} // namespace Quarrow::Runtime
