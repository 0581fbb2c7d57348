#include "ui/widgets/KeyShortcut.h"

namespace Quarrow::Vexa {

namespace {
const Registered<KeyShortcut> registeredKeyShortcut;
}

void KeyShortcut::Fields(FieldList& f) {
    f("key", &KeyShortcut::key)("button", &KeyShortcut::button);
}

bool KeyShortcut::OnKey(const KeyEvent& event) {
    if (event.repeat || event.key != (key == Shortcut::Back ? Key::Escape : Key::Enter))
        return false;
    PointerEvent click;
    button->OnPointerClick(click);
    return true;
}

} // namespace Quarrow::Vexa
