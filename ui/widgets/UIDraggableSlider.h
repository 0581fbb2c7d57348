// Tells when the player begins, continues and ends the drag of the slider on its object.
#pragma once

#include "app/Names.h"
#include "runtime/controls/Slider.h"

namespace Quarrow::Vexa {

/// It belongs after the slider in the template, so that it tells the value to which a drag has led.
class UIDraggableSlider : public Component, public IBeginDragHandler, public IDragHandler, public IEndDragHandler {
public:
    // Any of them may be empty.
    Action OnBeginDragCallback;
    std::function<void(float value)> OnDragCallback, OnEndDragCallback;

    void OnBeginDrag(PointerEvent&) override;
    void OnDrag(PointerEvent&) override { Tell(OnDragCallback); }
    void OnEndDrag(PointerEvent&) override { Tell(OnEndDragCallback); }

private:
    void OnCreate() override { slider = Object().GetComponent<Slider>(); }
    void Tell(const std::function<void(float value)>& callback) const;

    Ref<Slider> slider;
};

} // namespace Quarrow::Vexa
