// The screen that explains notifications before the system asks whether the game may send them. Nothing in the game
// opens it yet.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UINotificationsAskForPermissionView : public UIView {
public:
    Event<> OnPressAcceptNotifications, OnPressNotAcceptNotifications;

    static void Fields(FieldList& f);

private:
    void Initialize() override;

    Ref<Button> acceptNotifications, notAcceptNotification;
};

/// Both answers lead home.
class UINotificationAskForPermissionController : public UIController<UINotificationsAskForPermissionView> {
    void OnShowStart() override;
    void OnPressAcceptNotifications();
    void OnPressNotAcceptNotifications();
};

} // namespace Quarrow::Vexa
