/*
 * Turns the clicks of the two buttons into events of the view, which the controller starts to hear
 * when the showing starts. A refusal goes home at once, while acceptance first waits for the
 * notifications manager to finish asking.
 */
#include "ui/screens/first-run/UINotificationAskForPermissionController.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/notifications/NotificationsManager.h"
#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

const Registered<UINotificationsAskForPermissionView> registeredUINotificationsAskForPermissionView;

void UINotificationsAskForPermissionView::Fields(FieldList& f) {
    using View = UINotificationsAskForPermissionView;
    f("acceptNotifications", &View::acceptNotifications)("notAcceptNotification", &View::notAcceptNotification);
}

void UINotificationsAskForPermissionView::Initialize() {
    L::Class("Init UINotitifactionsAskForPermissionView");
    acceptNotifications->OnClick.Add(this, [this] {
        L::Class("Accept");
        OnPressAcceptNotifications();
    });
    Relay(notAcceptNotification, OnPressNotAcceptNotifications);
}

void UINotificationAskForPermissionController::OnShowStart() {
    using Self = UINotificationAskForPermissionController;
    UIController::OnShowStart();
    Listen(View()->OnPressAcceptNotifications, &Self::OnPressAcceptNotifications);
    Listen(View()->OnPressNotAcceptNotifications, &Self::OnPressNotAcceptNotifications);
}

void UINotificationAskForPermissionController::OnPressAcceptNotifications() {
    // The callback isn't told what the player chose, so a denied permission leads home as well.
    // The answer may come late: it counts only if this controller still exists and is fully shown,
    // or it would pull the player away from another screen.
    App().NotificationsManager()->AskForPermission([self = Ref(this)] {
        if (self && self->Showing() == Progress::Shown)
            ShowHomeScreen();
    });
}

void UINotificationAskForPermissionController::OnPressNotAcceptNotifications() {
    ShowHomeScreen();
}

} // namespace Quarrow::Vexa
