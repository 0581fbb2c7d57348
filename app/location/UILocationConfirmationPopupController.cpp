/*
 * Fills a basic popup from its model, then passes on the answer to a permission request. The texts
 * and click callbacks are set as the show starts, while the manager's event is heard only after it
 * has ended. The subscribed callback is told that there is an answer, but not which.
 */
#include "app/location/UILocationConfirmationPopupController.h"

#include "app/core/AppManager.h"
#include "app/location/LocationManager.h"
#include "app/log/L.h"
#include "base/Enumeration.h"

namespace Quarrow::Vexa {

void UILocationConfirmationPopupController::OnShowStart() {
    // The popup must be opened with a UILocationConfirmModel: the cast gives null for another
    // type, and the next line reads through it.
    const auto model = std::dynamic_pointer_cast<UILocationConfirmModel>(BaseModel());
    Setup(model->Title, model->Message, model->AcceptLabel, model->CancelLabel, model->OnClickAccept,
          model->OnClickCancel);
    UIBasicPopupController::OnShowStart();
}

void UILocationConfirmationPopupController::OnShowEnd() {
    UIBasicPopupController::OnShowEnd();
    Listen(App().LocationManager()->OnGetPermission, &UILocationConfirmationPopupController::GetPermissionHandler);
}

void UILocationConfirmationPopupController::GetPermissionHandler(LocationAuthState state) {
    L::Class("Permission changed to: " + NameOf(state));
    // NOT_REQUESTED means that there is no answer yet, so the subscriber goes on waiting. A
    // refusal is an answer too.
    if (state != LocationAuthState::NOT_REQUESTED)
        Run(OnPermissionChanged);
}

} // namespace Quarrow::Vexa
