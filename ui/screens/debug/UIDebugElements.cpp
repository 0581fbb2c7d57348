/*
 * Connects the debug popup's buttons and input fields to a label and a callback. Setup may be
 * called again on the same element, which then has the new text and callback alone.
 */
#include "ui/screens/debug/UIDebugElements.h"

namespace Quarrow::Vexa {

const Registered<UIDebugButton, UIDebugInputField> registeredUIDebugElements;

void UIDebugButton::Fields(FieldList& f) {
    f("button", &UIDebugButton::button)("label", &UIDebugButton::label);
}

void UIDebugButton::Setup(std::string_view text, Action onClick) {
    SetLabel(text);
    // Without this the listeners would pile up: after two calls of Setup, a click would run both
    // actions.
    button->OnClick.Clear();
    button->OnClick.Add(this, std::move(onClick));
}

void UIDebugInputField::Fields(FieldList& f) {
    f("inputField", &UIDebugInputField::inputField)("label", &UIDebugInputField::label);
}

void UIDebugInputField::Setup(std::string_view text, std::string_view inputDefaultText,
                              std::function<void(const std::string&)> onEdit) {
    SetLabel(text);
    inputField->SetValue(inputDefaultText);
    inputField->OnEndEdit.Clear();
    inputField->OnEndEdit.Add(this, std::move(onEdit));
}

} // namespace Quarrow::Vexa
