// The message box of the whole game: a title, a message and one button, after which it closes itself.
#pragma once

#include "app/views/UIController.h"
#include "app/views/popups/BoundedLabel.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UIGenericPopupModel : public UIModel {
public:
    /// The id is that of ViewModelID::UIGenericPopupView. The texts may have tags, and be of any length.
    UIGenericPopupModel(std::string id, std::string title, std::string message, std::string acceptLabel,
                        Action onClickButton = {});

    std::string Title, Message, AcceptLabel;
    /// Runs before the popup closes: a popup that it opens loses its slot.
    Action OnClickButton;
};

class UIGenericPopupView : public UIView {
public:
    Event<> OnClickButton;

    static void Fields(FieldList& f);

    void Setup(std::string_view title, std::string_view message, std::string_view buttonText);
    void SetButtonInteractable(bool interactable) { button->SetInteractable(interactable); }

private:
    void Initialize() override;
    void ButtonClicked() { OnClickButton(); }

    Ref<BoundedLabel> titleLabel, messageLabel, buttonLabel;
    Ref<Button> button;
};

class UIGenericPopupController : public UIController<UIGenericPopupView, UIGenericPopupModel> {
public:
    /// Once the view is loaded, and for this showing alone.
    void SetButtonInteractable(bool interactable) { View()->SetButtonInteractable(interactable); }

private:
    void OnShowStart() override;
    void OnShowEnd() override;
    void OnClickButton();
};

} // namespace Quarrow::Vexa
