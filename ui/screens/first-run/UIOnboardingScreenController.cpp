/*
 * Plays a video while the player decides about the reminders, then goes on to the name or home
 * screen. Accepting switches the reminders on and then checks whether the system lets
 * notifications through; if it doesn't, the popup about the settings comes in between. Closing the
 * screen on a mobile device first brings up an alert, whose two answers lead into the same paths.
 */
#include "ui/screens/first-run/UIOnboardingScreenController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/device/NativeToolkit.h"
#include "app/log/L.h"
#include "app/notifications/NotificationsManager.h"
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/video/VideoManager.h"
#include "config/LocalizedText.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/first-run/UITurnOnNotificationsPopupController.h"
#include "ui/video/VideoBehaviour.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UIOnboardingScreenView> registeredUIOnboardingScreenController;

constexpr std::string_view logGroup = "UIOnboardingScreenController";

} // namespace

void UIOnboardingScreenView::Fields(FieldList& f) {
    f("closeButton", &UIOnboardingScreenView::closeButton);
    f("getNotifiedButton", &UIOnboardingScreenView::getNotifiedButton);
    f("videoBehaviour", &UIOnboardingScreenView::videoBehaviour);
}

void UIOnboardingScreenView::Initialize() {
    Relay(closeButton, OnClickCloseButton);
    Relay(getNotifiedButton, OnClickGetNotifiedButton);
    videoBehaviour->Init(App().VideoManager()->GetOrCreateVideoPlayer(VideoPlayerId::OnboardingPlayer));
}

void UIOnboardingScreenController::OnShowEnd() {
    // The buttons are listened to only from the end of the transition in, so an earlier click has
    // no effect here.
    Listen(View()->OnClickCloseButton, &UIOnboardingScreenController::HandleClickCloseButton);
    Listen(View()->OnClickGetNotifiedButton, &UIOnboardingScreenController::HandleClickGetNotifiedButton);
    View()->VideoBehaviour()->SetCurrentVideoSelectionMode(VideoSelectionMode::FirstVideoLoop);
    View()->VideoBehaviour()->Play(ConfigManager::Active().settings->OBVideosUrl);
}

void UIOnboardingScreenController::OnHideEnd() {
    View()->VideoBehaviour()->Stop(); // or a feed that fails would be asked for as long as the game runs
    UIController::OnHideEnd();
    // Initialize obtained the player under this id. It is destroyed last, after the video
    // behaviour that was given it has been stopped.
    App().VideoManager()->DestroyVideoPlayer(VideoPlayerId::OnboardingPlayer);
}

void UIOnboardingScreenController::HandleClickGetNotifiedButton() {
    L::Group(logGroup, "Get Notified Clicked");
    EnableZTNotifications();
    App().Analytics()->SendOnBoardingGetNotified();
    EnableAndroidNotifications();
}

void UIOnboardingScreenController::HandleClickCloseButton() {
    L::Group(logGroup, "Close Button Clicked");
    App().Analytics()->SendOnBoardingClose();
    // Only a mobile runtime gets the second question. Elsewhere closing the screen moves straight
    // on.
    if (NativeToolkit::IsMobileRuntime())
        AskOnceMore();
    else
        MoveToNextScreen();
}

void UIOnboardingScreenController::AskOnceMore() {
    const Config::Settings& settings = *ConfigManager::Active().settings;
    // The order of the labels has to match the constants in the header: "decide later" comes first
    // and is index 0, "get notified" comes second and is index 1. Whoever swaps the labels must
    // swap the constants too.
    NativeToolkit::ShowAlert(Config::LocalizedValue(settings.notificationConfirmTitle),
                             Config::LocalizedValue(settings.notificationConfirmDesc),
                             {Config::LocalizedValue(settings.notificationDecideLaterButton),
                              Config::LocalizedValue(settings.notificationGetNotifiedButton)},
                             [self = Ref(this)](int buttonIndex) {
                                 // The alert can outlive this controller, and an answer that comes
                                 // after that is dropped.
                                 if (self)
                                     self->HandleGetNotifiedSelected(buttonIndex);
                             });
}

// Index 1 does the same as the button on the screen but sends its own analytics event, and index 0
// moves on without switching the reminders on. With any other index nothing happens and the screen
// stays.
void UIOnboardingScreenController::HandleGetNotifiedSelected(int buttonIndex) {
    if (buttonIndex == GetNotifiedButtonIndex) {
        EnableZTNotifications();
        L::Group(logGroup, "Confirm Get Notified Clicked");
        App().Analytics()->SendAskNotificationGetNotified();
        EnableAndroidNotifications();
    } else if (buttonIndex == DecideLaterButtonIndex) {
        L::Group(logGroup, "Confirm Decide Later Clicked");
        App().Analytics()->SendAskNotificationDecideLater();
        MoveToNextScreen();
    }
}

void UIOnboardingScreenController::EnableZTNotifications() {
    App().NotificationsManager()->EnableZTNotifications(true);
}

void UIOnboardingScreenController::EnableAndroidNotifications() {
    // The reminders are already switched on at this point, and they stay on even if the player
    // closes the popup without changing the system's setting.
    if (App().NotificationsManager()->SystemNotificationsEnabled())
        MoveToNextScreen();
    else
        ShowTurnOnNotificationPopup();
}

void UIOnboardingScreenController::ShowTurnOnNotificationPopup() {
    const Ref<UITurnOnNotificationsPopupController> popup =
        App().UIManager()->ShowPopup<UITurnOnNotificationsPopupController>(ViewModelID::UITurnOnNotificationsPopupView);
    popup->Setup(TurnOnNotificationFlowFinishHandler);
}

// Static, because it needs only the popup, which arrives as the argument. The callback therefore
// works without a reference to the onboarding controller.
void UIOnboardingScreenController::TurnOnNotificationFlowFinishHandler(
    Ref<UITurnOnNotificationsPopupController> popup) {
    App().UIManager()->ClosePopup(popup);
    MoveToNextScreen();
}

void UIOnboardingScreenController::MoveToNextScreen() {
    ShowNameOrHomeScreen();
}

} // namespace Quarrow::Vexa
