// A step button beside a slider:
//
//     <UISliderButton _targetSlider="#Volume"/> <Button onClick="#.AddValue(-1)"/>
#pragma once

#include "app/Names.h"
#include "runtime/controls/Slider.h"

namespace Quarrow::Vexa {

class UISliderButton : public Component {
public:
    static void Fields(FieldList& f);

    void AddValue(float v);

private:
    Ref<Slider> _targetSlider;
};

} // namespace Quarrow::Vexa
