// The view of the settings: switches, the touch sensitivity, links to the pages on the web, and the versions.
#pragma once

#include "app/views/UIView.h"
#include "runtime/controls/Button.h"
#include "runtime/controls/Slider.h"
#include "runtime/controls/Toggle.h"
#include "runtime/text/Text.h"
#include "ui/widgets/LocationWidget.h"

namespace VEXA::Profile {
struct PlayerPreferences;
}

namespace Quarrow::Vexa {

/// The buttons that open a page in the browser.
enum class SettingsButtonGrid { TermsOfService, PrivacyPolicy, CustommerSupport, Legal, FAQ };

class UISettingsView : public UIView {
public:
    Event<> OnClickBack;
    Event<bool> OnToggleNotifications, OnToggleMarketplace, OnToggleVibration, OnToggleSound, OnToggleMusic,
        OnToggleDLCConsent;
    Event<float> OnChangeSensitivity;

    static void Fields(FieldList& f);

    /// Shows the player's id, the versions, and the links that there are.
    void Refresh();
    /// Shows these values. That raises no event.
    void SetValues(const Profile::PlayerPreferences& preferences);
    const Ref<Vexa::LocationWidget>& LocationWidget() const { return locationWidget; }

private:
    void Initialize() override;
    void SubscribeEvents();
    void OnVibrationChanged(bool on);
    void OpenPage(SettingsButtonGrid button);

    Ref<Vexa::LocationWidget> locationWidget;
    Ref<Button> backButton;
    Ref<Text> marketplaceText;
    std::string androidString = "GOOGLEPLAY", iosString = "GAMECENTER";
    Ref<Toggle> notificationsToggle, marketplaceToggle, vibrationToggle, soundToggle, musicToggle;
    Ref<SceneObject> vibrationRow;
    Ref<Slider> sensitivitySlider;
    Ref<Button> howToPlayButton, tosButton, privacyButton, supportButton, legalButton, faqButton;
    Ref<Toggle> dlcConsentToggle;
    std::string playerIdTextFormat = "PLAYER ID: {0}";
    Ref<Text> playerIdText;
    std::string buildVersionTextFormat = "VERSION: {0} - {1}-{2}-{3}";
    Ref<Text> buildVersionText;
    bool isHapticsSupported = false;
};

} // namespace Quarrow::Vexa
