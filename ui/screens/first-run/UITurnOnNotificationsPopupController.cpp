/*
 * Offers one of two buttons, depending on whether the system allows notifications, and reports the
 * end of the flow through the callback given to Setup. Enabling, closing and resuming the game all
 * end in FinishPopupFlow, while the settings button only opens the settings and leaves the popup
 * waiting for the resume. The system's setting is read afresh at each step, since the player can
 * change it outside the game.
 */
#include "ui/screens/first-run/UITurnOnNotificationsPopupController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/device/NativeToolkit.h"
#include "app/log/L.h"
#include "app/notifications/NotificationsManager.h"
#include "app/views/UIManager.h"

namespace Quarrow::Vexa {

const Registered<UITurnOnNotificationsPopupView> registeredUITurnOnNotificationsPopupController;

void UITurnOnNotificationsPopupView::Fields(FieldList& f) {
    using View = UITurnOnNotificationsPopupView;
    f("enableButton", &View::enableButton)("gotoSettingsButton", &View::gotoSettingsButton);
    f("closeButton", &View::closeButton)("valley", &View::valley)("sunrise", &View::sunrise);
    f("sheet", &View::sheet)("placeBelowValley", &View::placeBelowValley);
}

void UITurnOnNotificationsPopupView::Initialize() {
    Relay(enableButton, OnClickEnable);
    Relay(gotoSettingsButton, OnClickGoToSettings);
    Relay(closeButton, OnClickClose);
}

void UITurnOnNotificationsPopupView::ShowValley(bool show) {
    valley->SetActive(show);
    sunrise->SetActive(!show);
    // A zero position undoes the shift, so a view that is shown again over a screen doesn't keep
    // the lower place.
    sheet->SetAnchoredPosition(show ? placeBelowValley : Vector2(0));
}

// Exactly one of the two buttons is left active. The close button isn't in the list and stays as
// it is.
void UITurnOnNotificationsPopupView::Offer(const Ref<Button>& offered) {
    for (const Ref<Button>& button : {enableButton, gotoSettingsButton})
        button->Object().SetActive(button == offered);
}

Ref<UITurnOnNotificationsPopupController> UITurnOnNotificationsPopupController::ShowIfForbidden(Action onAnswer) {
    if (App().NotificationsManager()->SystemNotificationsEnabled())
        return nullptr;
    const auto popup =
        App().UIManager()->ShowPopup<UITurnOnNotificationsPopupController>(ViewModelID::UITurnOnNotificationsPopupView);
    // The popup comes back as an argument, so its own callback doesn't have to capture it. Only
    // the caller's action is moved in.
    popup->Setup([onAnswer = std::move(onAnswer)](Ref<UITurnOnNotificationsPopupController> answered) {
        answered->RunAndClose(onAnswer);
    });
    return popup;
}

void UITurnOnNotificationsPopupController::OnShowStart() {
    UIController::OnShowStart();
    // No current screen view means that nothing lies behind the popup, so the valley has to fill
    // the background.
    View()->ShowValley(!App().UIManager()->CurrentScreenView());
    if (App().NotificationsManager()->SystemNotificationsEnabled())
        View()->ShowEnableState();
    else
        View()->ShowGoToSettingsState();
}

void UITurnOnNotificationsPopupController::OnShowEnd() {
    using Self = UITurnOnNotificationsPopupController;
    Listen(View()->OnClickEnable, &Self::ClickEnableHandler);
    Listen(View()->OnClickGoToSettings, &Self::ClickGoToSettingsHandler);
    Listen(View()->OnClickClose, &Self::ClickCloseHandler);
    if (!App().NotificationsManager()->SystemNotificationsEnabled()) // or else there is nothing to return from
        Listen(App().OnResumeApplication, &Self::OnResumeApplication);
}

// The button is offered when the system allowed notifications at the start of the showing, but
// that is checked again here. If they have been forbidden since, the settings open too, and the
// flow finishes without waiting for the return.
void UITurnOnNotificationsPopupController::ClickEnableHandler() {
    App().NotificationsManager()->EnableZTNotifications(true);
    App().Analytics()->SendTurnOnNotificationEnable();
    if (!App().NotificationsManager()->SystemNotificationsEnabled())
        ClickGoToSettingsHandler();
    FinishPopupFlow();
}

void UITurnOnNotificationsPopupController::ClickGoToSettingsHandler() {
    App().Analytics()->SendTurnOnNotificationGoToSettings();
    // Elsewhere there are no device settings to open: the click is only reported, and the popup
    // stays until it is closed or the game resumes.
    if (NativeToolkit::IsMobileRuntime())
        NativeToolkit::OpenDeviceNotificationSettings();
}

void UITurnOnNotificationsPopupController::ClickCloseHandler() {
    App().Analytics()->SendTurnOnNotificationClose();
    FinishPopupFlow();
}

// The flow finishes whether or not the player has allowed notifications. The reminders are
// switched on only if they can get through.
void UITurnOnNotificationsPopupController::OnResumeApplication() {
    const bool allowed = App().NotificationsManager()->SystemNotificationsEnabled();
    L::Group("UITurnOnNotificationsPopupController",
             Format("On Resume Aplication Notification Enabled? : {0}", allowed));
    if (allowed)
        App().NotificationsManager()->EnableZTNotifications(true);
    App().Analytics()->SendTurnOnNotificationReturnFromSettings();
    FinishPopupFlow();
}

void UITurnOnNotificationsPopupController::FinishPopupFlow() {
    // Without a callback nothing happens and the popup stays open, because closing it is the
    // callback's task.
    if (onFlowFinish)
        onFlowFinish(this);
}

} // namespace Quarrow::Vexa
