/*
 * Ties the canvas scale to the reference width, and fixes that scale while locked.
 */
#include "ui/widgets/layout/WMCanvasScaler.h"

#include "runtime/canvas/Canvas.h"
#include "runtime/scene/FieldList.h"
#include "ui/widgets/layout/SafeAreaUtil.h"

namespace Quarrow::Vexa {

const Registered<WMCanvasScaler> registeredWMCanvasScaler;

void WMCanvasScaler::Fields(FieldList& f) {
    f("locked", &WMCanvasScaler::locked);
}

void WMCanvasScaler::SetLocked(bool value) {
    if (std::exchange(locked, value) != value)
        ForceHandle();
}

void WMCanvasScaler::ForceHandle() {
    // With a reference width the canvas follows the screen by itself.
    Canvas& canvas = *Object().GetComponent<Canvas>();
    // Comes before the lock, so that the scale read below is the one for the present screen;
    // writing it back as a fixed factor then holds it.
    canvas.SetReferenceWidth(SafeAreaUtil::kReferenceWidth);
    if (locked)
        canvas.SetScaleFactor(canvas.ScaleFactor());
}

} // namespace Quarrow::Vexa
