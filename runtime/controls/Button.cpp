/*
 * Adds a template call, an event and a waiting state to Control. SetWaiting goes through
 * ShowStates, which refreshes the looks and also ends presses on the button, as a waiting control
 * isn't usable.
 */
#include "runtime/controls/Button.h"

namespace Quarrow::Runtime {

namespace {
const Registered<Button> registeredButton;
}

void Button::Fields(FieldList& f) {
    Control::Fields(f);
    f("onClick", &Button::onClick)("waiting", &Button::waiting).Operation("SetWaiting", &Button::SetWaiting);
}

void Button::SetWaiting(bool value) {
    waiting = value;
    ShowStates();
}

void Button::Use() {
    onClick();
    OnClick();
}

bool Button::IsIn(ControlState state) const {
    return state == ControlState::Waiting ? waiting : Control::IsIn(state);
}

} // namespace Quarrow::Runtime
