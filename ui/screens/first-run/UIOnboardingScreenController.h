// The screen that offers tournament reminders to a new player who wouldn't get any.
#pragma once

#include "app/views/UIController.h"
#include "runtime/controls/Button.h"

namespace Quarrow::Vexa {

class UITurnOnNotificationsPopupController;
class VideoBehaviour;

class UIOnboardingScreenView : public UIView {
public:
    Event<> OnClickCloseButton, OnClickGetNotifiedButton;

    static void Fields(FieldList& f);

    const Ref<Vexa::VideoBehaviour>& VideoBehaviour() const { return videoBehaviour; }

private:
    void Initialize() override;

    Ref<Button> closeButton, getNotifiedButton;
    Ref<Vexa::VideoBehaviour> videoBehaviour;
};

class UIOnboardingScreenController : public UIController<UIOnboardingScreenView> {
public:
    /// The buttons of the device's alert, which offers the reminders once more when the player closes the screen.
    static constexpr int DecideLaterButtonIndex = 0, GetNotifiedButtonIndex = 1;

private:
    void OnShowEnd() override;
    void OnHideEnd() override;
    void HandleClickGetNotifiedButton();
    void HandleClickCloseButton();
    void AskOnceMore();
    void HandleGetNotifiedSelected(int buttonIndex);
    void EnableZTNotifications();
    void EnableAndroidNotifications();
    void ShowTurnOnNotificationPopup();
    static void TurnOnNotificationFlowFinishHandler(Ref<UITurnOnNotificationsPopupController> popup);
    static void MoveToNextScreen();
};

} // namespace Quarrow::Vexa
