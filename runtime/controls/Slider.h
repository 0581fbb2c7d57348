// A number that is chosen by dragging a knob from left to right, or with the arrow keys:
//
//     <Slider min="1" max="5" wholeNumbers="true" value="3" knob="#Knob" fill="#Fill" onValueChanged="#View.Set"/>
#pragma once

#include "runtime/controls/Control.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

/// Both horizontal anchors of the knob, and the right one of the fill, go from 0 to 1 with the value: the knob's parent
/// is the way that its middle travels.
class Slider : public Control, public IPotentialDragHandler, public IDragHandler {
public:
    /// By the player or by code.
    Event<float> OnValueChanged;

    static void Fields(FieldList& f);

    float Value() const { return Fitted(value); }
    /// Clamps to the range, and rounds when the numbers are whole.
    void SetValue(float wanted);
    void SetValueSilently(float wanted);
    /// From 0 at the least value to 1 at the greatest.
    float Share() const;

    float Min() const { return min; }
    float Max() const { return max; }
    void SetRange(float least, float greatest);
    bool WholeNumbers() const { return wholeNumbers; }
    void SetWholeNumbers(bool whole);

    void OnPotentialDrag(PointerEvent& event) override;
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    bool OnKey(const KeyEvent& event) override;

protected:
    bool HoldsPointer() const override { return true; }
    void OnEnable() override;
    void OnAnimated() override;

private:
    float Fitted(float wanted) const;
    void Change(float before, float wanted);
    void Place();
    float ShareAt(Vector2 screenPoint) const;

    float min = 0, max = 1, value = 0;
    bool wholeNumbers = false;
    Ref<SceneObject> knob, fill;
    Call onValueChanged;
    float grip = 0; // the share by which the pointer is beside the knob's middle
};

} // namespace Quarrow::Runtime
