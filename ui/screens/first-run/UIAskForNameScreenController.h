// Asks a new player for the name that others will see, and leads home once the backend has taken it.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/InputField.h"

namespace Quarrow::Vexa {

class UIAskForNameScreenView : public UIView {
public:
    enum class NameErrorType { NONE, NAME_EMPTY, NAME_TAKEN };

    /// By the button, or by Enter while the button can be pressed. With the text as it was typed.
    Event<const std::string&> OnChangeNameClicked;
    Event<InputField&> OnInputChange;

    static void Fields(FieldList& f);

    /// The template binds it to the input's changes.
    void OnInputChanged() { OnInputChange(*nameInput); }
    /// With the outline, unless it is NONE.
    void ShowErrorLabel(NameErrorType type);
    /// For an error that a popup tells.
    void ShowErrorStroke() { errorStroke->SetActive(true); }
    /// While it is off, it shows the waiting mark.
    void EnableChangeNameButton(bool enable) { changeNameButton->SetWaiting(!enable); }
    /// Brings up the keyboard, where there is one to bring up.
    void SelectInputField() { nameInput->Focus(); }

private:
    void Initialize() override;
    void ChangeNameClicked();

    Ref<InputField> nameInput;
    Ref<Button> changeNameButton;
    std::vector<Ref<SceneObject>> errorLabels; // empty, taken
    Ref<SceneObject> errorStroke;
};

class UIAskForNameScreenController : public UIController<UIAskForNameScreenView> {
    using NameErrorType = UIAskForNameScreenView::NameErrorType;

    void OnShowEnd() override;
    void OnInputChanged(InputField& input);
    void NameChanged(const std::string& name);
    void ChangeName(const std::string& playerName);
    void NameAccepted(const std::string& playerName);
    void AskAgain(NameErrorType error);
    void NameRefused();

    std::string allowedChars;
};

} // namespace Quarrow::Vexa
