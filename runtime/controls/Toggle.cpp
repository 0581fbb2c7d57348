/*
 * Switches toggles on and off and keeps a group and its toggles in agreement. A changed value
 * updates the toggle first, then the group, then the toggle that was lit before, and only then
 * raises this toggle's own events.
 */
#include "runtime/controls/Toggle.h"

#include "runtime/core/Log.h"

namespace Quarrow::Runtime {

namespace {
const Registered<Toggle, ToggleGroup> registeredToggle;
}

void Toggle::Fields(FieldList& f) {
    Control::Fields(f);
    f("on", &Toggle::on)("group", &Toggle::group)("onValueChanged", &Toggle::onValueChanged);
    f.Operation("SetOn", &Toggle::SetOn);
}

void Toggle::SetGroup(Ref<ToggleGroup> value) {
    // Has to come before the assignment, because it works on the old group.
    LeaveGroupDark();
    group = value;
    if (on)
        TakeOverGroup(true);
}

void Toggle::Use() {
    // A toggle that is on and in a group asks for true again, and Set returns early because
    // nothing changes.
    SetOn(!on || group);
}

bool Toggle::IsIn(ControlState state) const {
    return state == ControlState::On ? on : Control::IsIn(state);
}

void Toggle::OnEnable() {
    // What the template says gives way to what was chosen before this appeared.
    if (on && group && group->Lit() && group->Lit().Get() != this)
        on = false;
    Control::OnEnable();
    if (on)
        TakeOverGroup(false);
}

void Toggle::Set(bool value, bool notify) {
    if (std::exchange(on, value) == value)
        return;
    ShowStates();
    if (on)
        TakeOverGroup(notify);
    else
        LeaveGroupDark();
    // A handler of the toggle that went off may have chosen yet another.
    if (notify && on == value)
        Guarded("Toggle.OnValueChanged", [&] {
            onValueChanged(value ? "true" : "false");
            OnValueChanged(value);
        });
}

void Toggle::TakeOverGroup(bool notify) {
    if (!group)
        return;
    const Ref<Toggle> before = group->Lit();
    // The group must point to the new toggle before the old one is set to off. Otherwise
    // LeaveGroupDark, called from the old toggle's Set, would still find itself lit and clear the
    // group.
    group->Light(this);
    if (before && before.Get() != this)
        before->Set(false, notify);
}

void Toggle::LeaveGroupDark() {
    if (group && group->Lit().Get() == this)
        group->Light(nullptr);
}

void ToggleGroup::Fields(FieldList& f) {
    f("plate", &ToggleGroup::plate);
}

void ToggleGroup::Light(Ref<Toggle> toggle) {
    lit = toggle;
    if (plate)
        plate->MoveUnder(toggle ? &toggle->Object() : nullptr);
}

} // namespace Quarrow::Runtime
