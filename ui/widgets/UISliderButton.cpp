/*
 * Adds a signed step to the current value of a slider. Without a target slider, the operation does
 * nothing.
 */
#include "ui/widgets/UISliderButton.h"

namespace Quarrow::Vexa {

const Registered<UISliderButton> registeredUISliderButton;

void UISliderButton::Fields(FieldList& f) {
    f("_targetSlider", &UISliderButton::_targetSlider).Operation("AddValue", &UISliderButton::AddValue);
}

void UISliderButton::AddValue(float v) {
    if (_targetSlider)
        _targetSlider->SetValue(_targetSlider->Value() + v);
}

} // namespace Quarrow::Vexa
