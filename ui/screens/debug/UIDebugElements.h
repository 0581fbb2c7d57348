// What the debug popup is filled with: buttons, and fields for a line of text.
#pragma once

#include "app/Names.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/InputField.h"
#include "runtime/text/Text.h"

namespace Quarrow::Vexa {

class UIDebugButton : public Component {
public:
    static void Fields(FieldList& f);

    /// The action takes the place of an earlier one.
    void Setup(std::string_view text, Action onClick);
    void SetLabel(std::string_view text) { label->SetContent(text); }
    const std::string& GetLabel() const { return label->Content(); }

private:
    Ref<Button> button;
    Ref<Text> label;
};

class UIDebugInputField : public Component {
public:
    static void Fields(FieldList& f);

    /// The callback gets the text whenever the player has finished an edit.
    void Setup(std::string_view text, std::string_view inputDefaultText,
               std::function<void(const std::string&)> onEdit);
    void SetLabel(std::string_view text) { label->SetContent(text); }
    const std::string& Text() const { return inputField->Value(); }

private:
    Ref<InputField> inputField;
    Ref<Runtime::Text> label;
};

} // namespace Quarrow::Vexa
