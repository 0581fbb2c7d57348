// The settings screen. A change acts at once, and goes to the server when the player leaves the screen or the game.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/PreferencesDraft.h"
#include "ui/screens/settings/UISettingsView.h"

namespace Quarrow::Vexa {

class UISettingsController : public UIController<UISettingsView> {
public:
    static constexpr std::string_view ClassName = "UISettingsController";

private:
    void OnShowStart() override;
    void OnRefresh() override { View()->Refresh(); }
    void OnHideStart() override;
    void SubscribeToView();

    void EnableNotifications(bool on);
    void EnableMarketplace(bool) {}
    void EnableVibration(bool on);
    void EnableSounds(bool on);
    void EnableMusic(bool on);
    void SetSensitivity(float value);
    void EnableDlcConsent(bool on);
    void GoBackClicked();
    void PauseApplicationHandler();

    void SaveSettings();
    void SendUpdateRequest();

    PreferencesDraft preferences;
};

} // namespace Quarrow::Vexa
