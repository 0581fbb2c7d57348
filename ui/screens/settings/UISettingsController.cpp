/*
 * Takes the player's changes from the settings view, applies them at once and keeps them in a
 * draft of the preferences. Most handlers follow one path: they write a field of the draft, apply
 * it where needed, and save. Sending is a separate step, done on the way back to the home screen
 * and when the application is paused. The draft has to be begun before the view reads it or a
 * handler writes to it.
 */
#include "ui/screens/settings/UISettingsController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "app/views/UIManager.h"
#include "backend/content/BundleManager.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/first-run/UITurnOnNotificationsPopupController.h"

namespace Quarrow::Vexa {

/// It listens from the start, so that a switch that is pressed while the screen still comes in has its effect.
void UISettingsController::OnShowStart() {
    UIController::OnShowStart();
    preferences.Begin();
    // The values are set silently, so filling in the switches doesn't count as a change by the
    // player.
    View()->SetValues(*preferences);
    SubscribeToView();
    View()->LocationWidget()->SubscribeEvents();
    AudioManager& audio = *App().Audio();
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, audio.DefaultBgMusicVolume(), false);
}

void UISettingsController::OnHideStart() {
    UIController::OnHideStart();
    // This matches the SubscribeEvents of OnShowStart. The location widget has subscriptions of
    // its own, which the Listen calls of this controller don't cover.
    View()->LocationWidget()->UnsubscribeEvents();
}

void UISettingsController::SubscribeToView() {
    using Self = UISettingsController;
    UISettingsView& view = *View();
    Listen(App().OnPauseApplication, &Self::PauseApplicationHandler);
    Listen(view.OnClickBack, &Self::GoBackClicked);
    Listen(view.OnToggleNotifications, &Self::EnableNotifications);
    Listen(view.OnToggleMarketplace, &Self::EnableMarketplace);
    Listen(view.OnToggleVibration, &Self::EnableVibration);
    Listen(view.OnToggleSound, &Self::EnableSounds);
    Listen(view.OnToggleMusic, &Self::EnableMusic);
    Listen(view.OnChangeSensitivity, &Self::SetSensitivity);
    Listen(view.OnToggleDLCConsent, &Self::EnableDlcConsent);
}

/// The reminders of cups are the only notifications that the game has, so they follow the same switch.
void UISettingsController::EnableNotifications(bool on) {
    preferences->enabledNotifications = preferences->enabledZTNotifications = on;
    SaveSettings();
    if (on)
        UITurnOnNotificationsPopupController::ShowIfForbidden();
}

void UISettingsController::EnableVibration(bool on) {
    preferences->enabledHaptics = on;
    SaveSettings();
}

void UISettingsController::EnableSounds(bool on) {
    preferences->enabledSound = on;
    // The new state is set before the test sound is requested, so that a player who switches the
    // sound on can hear it at once.
    App().Audio()->SetSoundsActive(on);
    App().Audio()->PlaySound(App().Audio()->SoundTestAudio(), 1);
    SaveSettings();
}

void UISettingsController::EnableMusic(bool on) {
    preferences->enabledMusic = on;
    App().Audio()->SetMusicActive(on);
    SaveSettings();
}

void UISettingsController::SetSensitivity(float value) {
    // The cast drops the fraction and doesn't round: 7.9 from the slider is kept as 7.
    preferences->touchSensitivity = std::int16_t(value);
    SaveSettings();
}

/// Who wants automatic downloads needs no question about the first one.
void UISettingsController::EnableDlcConsent(bool on) {
    // This choice lives with the bundle manager and not in the draft, so neither SaveSettings nor
    // SendUpdateRequest is involved.
    DownloadConsent& consent = BundleManager::Instance().Consent();
    consent.SetAutomaticDownload(on);
    if (on)
        consent.SetInitialDialogShown(true);
    const std::string source(ClassName);
    on ? App().Analytics()->SendAutoUpdateOn(source) : App().Analytics()->SendAutoUpdateOff(source);
}

void UISettingsController::GoBackClicked() {
    SendUpdateRequest();
    ShowHomeScreen();
}

void UISettingsController::PauseApplicationHandler() {
    // A mobile system may end a paused application without further notice, so the changes can't
    // wait for the back button.
    SendUpdateRequest();
}

void UISettingsController::SaveSettings() {
    // Analytics gets the preferences only if Save returns true.
    if (preferences.Save())
        App().Analytics()->SetPreferences(*preferences);
}

void UISettingsController::SendUpdateRequest() {
    preferences.Send();
}

} // namespace Quarrow::Vexa
