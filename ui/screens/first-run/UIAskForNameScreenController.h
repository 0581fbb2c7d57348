// Asks a new player for the name that others will see, and opens the home screen once the backend has accepted it.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/InputField.h"

namespace Quarrow::Vexa {

class UIAskForNameScreenView : public UIView {
public:
    enum class NameErrorType { NONE, NAME_EMPTY, NAME_TAKEN };

    /// Raised by the button, and by Enter while the button can be pressed. Tells the text as it was typed.
    Event<const std::string&> OnChangeNameClicked;
    Event<InputField&> OnInputChange;

    static void Fields(FieldList& f);

    /// The template calls this when the input changes.
    void OnInputChanged() { OnInputChange(*nameInput); }
    /// Shows the label for this error and the outline of the input. NONE hides both.
    void ShowErrorLabel(NameErrorType type);
    /// Tells which characters a name may have, until the next error.
    void ShowAllowedLetters() { allowedLettersLabel->SetActive(true); }
    /// Shows only the outline, for an error that a popup explains.
    void ShowErrorStroke() { errorStroke->SetActive(true); }
    /// While the button is disabled, it shows that the player has to wait.
    void EnableChangeNameButton(bool enable) { changeNameButton->SetWaiting(!enable); }
    void LimitName(int characters) { nameInput->characterLimit = characters; }
    /// Focuses the input, which also opens the on-screen keyboard if there is one.
    void SelectInputField() { nameInput->Focus(); }

private:
    void Initialize() override;
    void ChangeNameClicked();

    Ref<InputField> nameInput;
    Ref<Button> changeNameButton;
    std::vector<Ref<SceneObject>> errorLabels; // for NAME_EMPTY and NAME_TAKEN
    Ref<SceneObject> errorStroke, allowedLettersLabel;
};

class UIAskForNameScreenController : public UIController<UIAskForNameScreenView> {
    using NameErrorType = UIAskForNameScreenView::NameErrorType;

    void OnRefresh() override;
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
