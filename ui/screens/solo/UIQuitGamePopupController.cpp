#include "ui/screens/solo/UIQuitGamePopupController.h"

#include "app/core/AppManager.h"
#include "app/views/UIManager.h"

namespace Quarrow::Vexa {

const Registered<UIQuitGamePopupView> registeredUIQuitGamePopupView;

UIQuitGameModel::UIQuitGameModel(std::string id, Action onClickAccept, Action onClickCancel)
    : UIModel(std::move(id), false), onClickAccept(std::move(onClickAccept)), onClickCancel(std::move(onClickCancel)) {}

void UIQuitGamePopupView::Fields(FieldList& f) {
    f("acceptButton", &UIQuitGamePopupView::acceptButton)("cancelButton", &UIQuitGamePopupView::cancelButton);
}

void UIQuitGamePopupView::Initialize() {
    acceptButton->OnClick.Add(this, [this] { OnClickAccept(); });
    cancelButton->OnClick.Add(this, [this] { OnClickCancel(); });
}

void UIQuitGamePopupController::OnShowEnd() {
    Listen(View()->OnClickAccept, &UIQuitGamePopupController::OnClickAccept);
    Listen(View()->OnClickCancel, &UIQuitGamePopupController::OnClickCancel);
}

void UIQuitGamePopupController::OnClickAccept() {
    Run(Model()->onClickAccept);
    App().UIManager()->ClosePopup(this);
}

void UIQuitGamePopupController::OnClickCancel() {
    Run(Model()->onClickCancel);
    App().UIManager()->ClosePopup(this);
}

} // namespace Quarrow::Vexa
