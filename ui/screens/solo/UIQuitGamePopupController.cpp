/*
 * Links two buttons to the two actions in the popup's model. A press travels from the button
 * through the view's event to the controller, which runs the matching action and closes the popup.
 * The controller listens only once the popup is fully shown.
 */
#include "ui/screens/solo/UIQuitGamePopupController.h"

namespace Quarrow::Vexa {

const Registered<UIQuitGamePopupView> registeredUIQuitGamePopupView;

UIQuitGameModel::UIQuitGameModel(std::string id, Action onClickAccept, Action onClickCancel)
    : UIModel(std::move(id), false), onClickAccept(std::move(onClickAccept)), onClickCancel(std::move(onClickCancel)) {}

void UIQuitGamePopupView::Fields(FieldList& f) {
    f("acceptButton", &UIQuitGamePopupView::acceptButton)("cancelButton", &UIQuitGamePopupView::cancelButton);
}

void UIQuitGamePopupView::Initialize() {
    Relay(acceptButton, OnClickAccept);
    Relay(cancelButton, OnClickCancel);
}

void UIQuitGamePopupController::OnShowEnd() {
    Listen(View()->OnClickAccept, [this] { RunAndClose(Model()->onClickAccept); });
    Listen(View()->OnClickCancel, [this] { RunAndClose(Model()->onClickCancel); });
}

} // namespace Quarrow::Vexa
