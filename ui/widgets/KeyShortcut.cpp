#include "ui/widgets/KeyShortcut.h"

namespace Quarrow::Vexa {

namespace {
const Registered<KeyShortcut> registeredKeyShortcut;
}

void KeyShortcut::Fields(FieldList& f) {
    f("key", &KeyShortcut::key)("button", &KeyShortcut::button);
}

bool KeyShortcut::OnKey(const KeyEvent& event) {
    const bool isOurs =
        (event.key == Key::Escape && key != Shortcut::Enter) || (event.key == Key::Enter && key != Shortcut::Back);
    if (event.repeat || !isOurs)
        return false;
    button->Click();
    return true;
}

} // namespace Quarrow::Vexa
