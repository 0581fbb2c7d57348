// Lets a key click a button. It belongs on the root of a view, and gets no keys while another view covers that one:
//
//     <KeyShortcut key="Back" button="#Resume"/>
#pragma once

#include "app/Names.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class KeyShortcut : public Component, public IKeyHandler {
public:
    /// Back is Escape, or a phone's back key. The only button of a popup takes both.
    enum class Shortcut { Back, Enter, BackOrEnter };

    static void Fields(FieldList& f);

    /// A key that is held clicks once.
    bool OnKey(const KeyEvent& event) override;

private:
    Shortcut key = Shortcut::Back;
    Ref<Button> button;
};

} // namespace Quarrow::Vexa
