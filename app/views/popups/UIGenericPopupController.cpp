#include "app/views/popups/UIGenericPopupController.h"

#include "app/core/AppManager.h"
#include "app/views/UIManager.h"

namespace Quarrow::Vexa {

const Registered<UIGenericPopupView> registeredUIGenericPopupController;

UIGenericPopupModel::UIGenericPopupModel(std::string id, std::string title, std::string message,
                                         std::string acceptLabel, Action onClickButton)
    : UIModel(std::move(id), false),
      Title(std::move(title)),
      Message(std::move(message)),
      AcceptLabel(std::move(acceptLabel)),
      OnClickButton(std::move(onClickButton)) {}

void UIGenericPopupView::Fields(FieldList& f) {
    f("titleLabel", &UIGenericPopupView::titleLabel)("messageLabel", &UIGenericPopupView::messageLabel);
    f("buttonLabel", &UIGenericPopupView::buttonLabel)("button", &UIGenericPopupView::button);
}

void UIGenericPopupView::Initialize() {
    button->OnClick.Add(this, &UIGenericPopupView::ButtonClicked);
}

void UIGenericPopupView::Setup(std::string_view title, std::string_view message, std::string_view buttonText) {
    titleLabel->Show(title);
    messageLabel->Show(message);
    buttonLabel->Show(buttonText);
}

void UIGenericPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Setup(Model()->Title, Model()->Message, Model()->AcceptLabel);
    SetButtonInteractable(true);
}

void UIGenericPopupController::OnShowEnd() {
    Listen(View()->OnClickButton, &UIGenericPopupController::OnClickButton);
}

void UIGenericPopupController::OnClickButton() {
    Run(Model()->OnClickButton);
    App().UIManager()->ClosePopup(this);
}

} // namespace Quarrow::Vexa
