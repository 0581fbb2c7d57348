// The base of buttons, toggles, sliders and fields: they can be pressed, selected and switched off, and show their
// states through the Looks on and below their object. A graphic on or below it must catch touches.
#pragma once

#include "runtime/canvas/ICanvasObserver.h"
#include "runtime/controls/Handlers.h"
#include "runtime/controls/Look.h"
#include "runtime/motion/Tween.h"

namespace Quarrow::Runtime {

/// Whether Tab and the arrow keys lead to a control. In a view that has just appeared, they begin with the first
/// `First`.
enum class TabStop { InOrder, First, None };

class Control : public Component,
                public IPointerDownHandler,
                public IPointerUpHandler,
                public IPointerClickHandler,
                public IKeyHandler,
                public ICanvasObserver {
public:
    /// A state that the control always shows, for a picture of a control.
    std::optional<ControlState> pose;
    /// The name of the sound that is heard when the player uses the control. See EventSystem::OnSound.
    std::string sound;
    TabStop tabStop = TabStop::InOrder;

    static void Fields(FieldList& f);

    /// The control's own switch.
    bool Interactable() const { return interactable; }
    void SetInteractable(bool value);
    /// Whether the control is running, it and its canvas groups are interactable, and it isn't waiting.
    bool IsUsable() const;
    const ShownStates& Shown() const { return shown; }

    /// Does what a click of the player does: nothing, while the control can't be used. Templates may call it by name.
    void Click();

    // Events that a control has no use for end here too, and don't reach a control around it.
    void OnPointerDown(PointerEvent&) override {}
    void OnPointerUp(PointerEvent&) override {}
    void OnPointerClick(PointerEvent&) override { Click(); }
    bool OnKey(const KeyEvent& event) override;

protected:
    /// Called for a click, and for the keys that press a selected control. Only a usable control is used.
    virtual void Use() {}
    virtual bool IsIn(ControlState state) const;
    /// Whether the control still looks pressed when the pointer has slid off it.
    virtual bool HoldsPointer() const { return false; }
    /// Whether Space presses the control however it was selected. Others take Space only after Tab.
    virtual bool TakesSpace() const { return false; }
    virtual void OnSelected() {}
    virtual void OnDeselected() {}
    /// Must be called when the result of IsIn may have changed. The look follows over time, but at once in the frame in
    /// which the control appears.
    void ShowStates();

    void OnEnable() override;
    void OnDisable() override { ShowStates(); }
    void OnAnimated() override { ShowStates(); }
    void OnParentChanged() override { ShowStates(); }
    void OnCanvasGroupChanged() override { ShowStates(); }

private:
    friend class EventSystem;
    friend class Selection;

    bool IsOff() const;
    void Approach(ControlState state, bool holds);
    void ShowLooks();

    ShownStates shown;
    std::array<Tween, std::tuple_size_v<ShownStates>> tweens;
    std::int64_t enabledInFrame = 0;
    bool interactable = true;
};

} // namespace Quarrow::Runtime
