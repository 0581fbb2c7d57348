/*
 * Passes drag events on to optional callbacks, reading the slider's current value at the moment of
 * each call. The beginning of a drag carries no value.
 */
#include "ui/widgets/UIDraggableSlider.h"

namespace Quarrow::Vexa {

const Registered<UIDraggableSlider> registeredUIDraggableSlider;

void UIDraggableSlider::OnBeginDrag(PointerEvent&) {
    if (OnBeginDragCallback)
        OnBeginDragCallback();
}

void UIDraggableSlider::Tell(const std::function<void(float value)>& callback) const {
    if (callback)
        callback(slider->Value());
}

} // namespace Quarrow::Vexa
