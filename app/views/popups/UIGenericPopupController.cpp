/*
 * Connects the generic message box to its model. When a show starts, the controller hands the
 * model's three texts to the view, which passes title and message on to the base view and puts the
 * third on its button.
 */
#include "app/views/popups/UIGenericPopupController.h"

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
    MessagePopupView::Fields(f);
    f("buttonLabel", &UIGenericPopupView::buttonLabel);
}

void UIGenericPopupView::Setup(std::string_view title, std::string_view message, std::string_view buttonText) {
    // The base's Setup takes only the title and the message, so the button's text is set
    // separately below.
    MessagePopupView::Setup(title, message);
    buttonLabel->Show(buttonText);
}

void UIGenericPopupController::OnShowStart() {
    MessagePopupController::OnShowStart();
    View()->Setup(Model()->Title, Model()->Message, Model()->AcceptLabel);
}

} // namespace Quarrow::Vexa
