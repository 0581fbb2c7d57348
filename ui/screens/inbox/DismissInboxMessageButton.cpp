/*
 * Hooks a click handler onto the Button on the same object, which leaves the message through its
 * screen's controller if that screen is active, and otherwise opens the inbox.
 */
#include "ui/screens/inbox/DismissInboxMessageButton.h"

#include "app/core/AppManager.h"
#include "app/views/UIManager.h"
#include "ui/screens/inbox/UIInboxController.h"
#include "ui/screens/inbox/UIInboxMessageDetailsController.h"

namespace Quarrow::Vexa {

namespace {
const Registered<DismissInboxMessageButton> registeredDismissInboxMessageButton;
}

void DismissInboxMessageButton::OnStart() {
    Object().GetComponent<Button>()->OnClick.Add(this, &DismissInboxMessageButton::OnClickHandler);
}

void DismissInboxMessageButton::OnClickHandler() {
    UIManager& ui = *App().UIManager();
    // GoBackClicked may first wait for the server's answer to the read request, which opening the
    // inbox directly would skip.
    if (ui.IsScreenActive<UIInboxMessageDetailsController>())
        ui.GetCurrentUIController<UIInboxMessageDetailsController>()->GoBackClicked();
    else
        ui.ShowScreen<UIInboxController>(ViewModelID::UIInboxView);
}

} // namespace Quarrow::Vexa
