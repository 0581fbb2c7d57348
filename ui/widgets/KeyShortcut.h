// Lets the keys click buttons. It belongs on the root of a view, and gets no keys while another view covers that one:
//
//     <KeyShortcut back="#Resume" enter="#Resume"/>
//
// Escape is also a phone's back key. On a question, `back` is the button that says no, and `enter` the main button. A
// popup that comes unasked leaves `enter` out, as do the questions about a cup's rules and the player's location: there
// the player has to choose a button first, with Tab or the arrow keys.
#pragma once

#include "app/Names.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class KeyShortcut : public Component, public IKeyHandler {
public:
    static void Fields(FieldList& f);

    /// A key that is held clicks once.
    bool OnKey(const KeyEvent& event) override;

private:
    void OnEnable() override;

    // Each key clicks the first of its buttons that can be used.
    std::vector<Ref<Button>> back, enter;
    /// For so long after the view has appeared, the keys do nothing: they were probably meant for what lies below it.
    float deafSeconds = 0;
    double appearedAt = 0;
};

} // namespace Quarrow::Vexa
