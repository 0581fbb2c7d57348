// A control for a number, which the player sets by dragging a knob from left to right, or with the arrow keys:
//
//     <Slider min="1" max="5" wholeNumbers="true" value="3" knob="#Knob" fill="#Fill" onValueChanged="#View.Set"/>
#pragma once

#include "runtime/controls/Control.h"
#include "runtime/controls/ScrollView.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

/// With the value, both horizontal anchors of the knob and the right anchor of the fill go from 0 to 1. So the middle
/// of the knob travels from end to end of its parent. In a view that scrolls up and down, such a drag scrolls the view,
/// and the value changes only with a tap or a drag to the side.
class Slider : public Control,
               public IPotentialDragHandler,
               public IBeginDragHandler,
               public IDragHandler,
               public IEndDragHandler {
public:
    /// Raised when the player or code changes the value.
    Event<float> OnValueChanged;

    static void Fields(FieldList& f);

    float Value() const { return Fitted(value); }
    /// Clamps to the range, and rounds when the numbers are whole.
    void SetValue(float wanted);
    void SetValueSilently(float wanted);
    /// The value as a number from 0, at the minimum, to 1, at the maximum.
    float Share() const;

    float Min() const { return min; }
    float Max() const { return max; }
    void SetRange(float least, float greatest);
    void SetWholeNumbers(bool whole);

    void OnPotentialDrag(PointerEvent& event) override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    bool OnKey(const KeyEvent& event) override;

protected:
    bool HoldsPointer() const override { return true; }
    void OnEnable() override;
    void OnAnimated() override;

private:
    float Fitted(float wanted) const;
    void Change(float before, float wanted);
    void Place();
    void Follow(const PointerEvent& event);
    float ShareAt(Vector2 screenPoint) const;

    float min = 0, max = 1, value = 0;
    bool wholeNumbers = false;
    Ref<SceneObject> knob, fill;
    Call onValueChanged;
    Ref<ScrollView> scrolled; // the view that the pointer scrolls, or may be about to
    float grip = 0;           // how far beside the knob's middle the pointer took it, as a share
};

} // namespace Quarrow::Runtime
