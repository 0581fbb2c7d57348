/*
 * Keeps a checked flag and shows or hides a tick to match it. Toggle goes through SetCheckbox, so
 * that the flag and the tick change together.
 */
#include "ui/widgets/ButtonCheckbox.h"

#include "runtime/scene/FieldList.h"

namespace Quarrow::Vexa {

const Registered<ButtonCheckbox> registeredButtonCheckbox;

void ButtonCheckbox::Fields(FieldList& f) {
    f("tickIcon", &ButtonCheckbox::tickIcon)("isChecked", &ButtonCheckbox::isChecked);
    f.Operation("Toggle", &ButtonCheckbox::Toggle).Operation("SetCheckbox", &ButtonCheckbox::SetCheckbox);
}

void ButtonCheckbox::SetCheckbox(bool enableTick) {
    isChecked = enableTick;
    RefreshCheckTick();
}

bool ButtonCheckbox::Toggle() {
    SetCheckbox(!isChecked);
    return isChecked;
}

} // namespace Quarrow::Vexa
