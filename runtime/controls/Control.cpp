/*
 * Works out which states a control is in, fades them in and out, and carries out its clicks.
 * Changes go through ShowStates, which asks IsIn about each state and lets Approach set or tween
 * its weight; ShowLooks hands the weights to the Looks. Clicks by pointer, key or template meet in
 * Click, which calls the subclass's Use if the control is usable.
 */
#include "runtime/controls/Control.h"

#include "runtime/canvas/CanvasGroup.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/core/Time.h"
#include "runtime/scene/FieldList.h"

namespace Quarrow::Runtime {

namespace {

/// The duration and the easing with which a control takes on a state, or loses it.
struct Pace {
    float seconds = 0;
    Easing easing = {};
};

// States other than Pressed and On get 0 seconds, which Approach takes as a change at once.
Pace PaceOf(ControlState state, bool holds) {
    if (state == ControlState::Pressed)
        return holds ? Pace{0.05f} : Pace{0.14f, {Ease::BackOut, 2}};
    return state == ControlState::On ? Pace{0.18f, Ease::CubicOut} : Pace();
}

} // namespace

void Control::Fields(FieldList& f) {
    f("interactable", &Control::interactable)("pose", &Control::pose)("sound", &Control::sound);
    f("tabStop", &Control::tabStop);
    f.Operation("SetInteractable", &Control::SetInteractable).Operation("Click", &Control::Click);
}

void Control::SetInteractable(bool value) {
    interactable = value;
    ShowStates();
}

bool Control::IsOff() const {
    return !interactable || !CanvasGroup::StateOf(Object()).interactable;
}

bool Control::IsUsable() const {
    return IsRunning() && !IsOff() && !IsIn(ControlState::Waiting);
}

bool Control::IsIn(ControlState state) const {
    if (state == ControlState::Pressed)
        return EventSystem::Current().IsPressing(*this);
    return state == ControlState::Off && IsOff();
}

bool Control::OnKey(const KeyEvent& event) {
    if (!EventSystem::Current().selection.IsPressedBy(event, *this))
        return false;
    // Repeats of a held key are taken but don't click, so that one long press counts once.
    if (!event.repeat)
        Click();
    return true;
}

void Control::Click() {
    if (!IsUsable())
        return;
    // However short the press was, the release starts from all the way down.
    if (!HoldsPointer()) {
        // Marking the state as held at full weight makes Approach see a change when ShowStates
        // finds the press over, and so tween from 1 down to 0.
        shown[std::size_t(ControlState::Pressed)] = {true, 1};
        ShowStates();
    }
    const std::string heard = sound; // the control may be gone once it was used
    Use();
    if (!heard.empty())
        EventSystem::Current().OnSound(heard);
}

void Control::OnEnable() {
    enabledInFrame = Time::FrameCount();
    ShowStates();
}

void Control::ShowStates() {
    // This comes before the loop because it clears the presses that IsIn asks about. Otherwise a
    // control that was just switched off could still show as pressed.
    if (!IsUsable())
        EventSystem::Current().LetGoOf(*this);
    for (std::size_t index = 0; index < shown.size(); ++index) {
        const auto state = ControlState(index);
        Approach(state, state == pose || IsIn(state));
    }
    ShowLooks();
}

void Control::Approach(ControlState state, bool holds) {
    ShownState& now = shown[std::size_t(state)];
    const bool seen = IsRunning() && Time::FrameCount() != enabledInFrame;
    // The exchange stands first so that the new value is stored even when the control isn't seen
    // yet. An unseen control always goes on, to have its weight set directly.
    if (std::exchange(now.holds, holds) == holds && seen)
        return;

    Tween& tween = tweens[std::size_t(state)];
    tween.Cancel();
    const Pace pace = PaceOf(state, holds);
    if (!seen || pace.seconds <= 0) {
        now.weight = holds;
        return;
    }
    const auto step = [this, &now](float weight) {
        now.weight = weight;
        ShowLooks();
    };
    // Starting from the present weight avoids a jump: a fade in that is cut short at 0.4 runs back
    // from 0.4.
    tween = Tween::Value(now.weight, float(holds), pace.seconds, step).Eased(pace.easing).Unscaled().OwnedBy(*this);
}

void Control::ShowLooks() {
    // The search also finds the Looks of controls nested below this one. They are left to their
    // own nearest control.
    for (const Ref<Look>& look : Object().GetComponentsInChildren<Look>(Inactive::Include))
        if (look->Enabled() && look->Object().GetComponentInParents<Control>().Get() == this)
            look->Show(shown);
}

} // namespace Quarrow::Runtime
