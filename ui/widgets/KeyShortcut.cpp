/*
 * Turns Escape and Enter into clicks on buttons. A key that has buttons returns true even if it
 * clicks none, while repeats, other keys and a key without buttons return false.
 */
#include "ui/widgets/KeyShortcut.h"

#include "runtime/core/Time.h"

namespace Quarrow::Vexa {

namespace {
const Registered<KeyShortcut> registeredKeyShortcut;
}

void KeyShortcut::Fields(FieldList& f) {
    f("back", &KeyShortcut::back)("enter", &KeyShortcut::enter)("deafSeconds", &KeyShortcut::deafSeconds);
}

void KeyShortcut::OnEnable() {
    appearedAt = Time::UnscaledNow();
}

bool KeyShortcut::OnKey(const KeyEvent& event) {
    if (event.repeat || (event.key != Key::Escape && event.key != Key::Enter))
        return false;
    const std::vector<Ref<Button>>& buttons = event.key == Key::Escape ? back : enter;
    if (buttons.empty())
        return false;
    const auto button = std::ranges::find_if(buttons, [](const auto& each) { return each->IsUsable(); });
    // If deafSeconds is 0.5, a key that comes 0.3 seconds after OnEnable clicks nothing.
    if (button != buttons.end() && Time::UnscaledNow() - appearedAt >= deafSeconds)
        Ref(*button)->Click();
    return true;
}

} // namespace Quarrow::Vexa
