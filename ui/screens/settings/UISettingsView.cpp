/*
 * Connects the controls of the settings screen with events, fills in their values, and opens web
 * pages whose addresses come from the configuration. Switches and the slider report through events
 * to whoever listens, while the links and the button for the rules are handled here. SetValues
 * fills the controls without raising events, and Refresh fills the texts and decides whether the
 * legal link is visible. A link is looked up when it is pressed, so it follows the configuration
 * that is active at that moment.
 */
#include "ui/screens/settings/UISettingsView.h"

#include "app/core/AppManager.h"
#include "app/log/L.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "backend/Constants.h"
#include "backend/content/BundleManager.h"
#include "runtime/device/Host.h"
#include "ui/screens/settings/UIHowToPlayController.h"
#include "ui/widgets/CustomerSupportUtil.h"

namespace Quarrow::Vexa {

namespace {

const Registered<UISettingsView> registeredUISettingsView;

/// The region's own page, or an empty text for a player without a region.
std::string FaqAddress() {
    const auto& tournament = ProfileManager::Player()->zentideInfo;
    const auto& regions = ConfigManager::Active().regions;
    // A player without a tournament gets the end iterator, the same result as for an unknown
    // region id, so one test below covers both.
    const auto region = tournament ? regions.find(tournament->regionId) : regions.end();
    return region == regions.end() ? "" : std::string(region->second.faqHyperlink);
}

std::string ConfiguredAddress(SettingsButtonGrid button) {
    // The legal settings must be in the configuration for every button, even for the FAQ, whose
    // address comes from the region.
    const Config::LegalSettings& legal = ConfigManager::Active().legalSettings.value();
    switch (button) {
    case SettingsButtonGrid::TermsOfService:
        return legal.termsOfServiceUrl;
    case SettingsButtonGrid::PrivacyPolicy:
        return legal.privacyPolicyUrl;
    case SettingsButtonGrid::CustommerSupport:
        return legal.customerSupportUrl;
    case SettingsButtonGrid::Legal:
        return legal.legalUrl;
    case SettingsButtonGrid::FAQ:
        return FaqAddress();
    }
    return {};
}

// The addresses of these two pages go through PopulateURLParams before they are opened. The other
// pages open exactly as configured. A new page with placeholders has to be added here, or it would
// open with them unfilled.
bool HasPlaceholders(SettingsButtonGrid button) {
    return button == SettingsButtonGrid::CustommerSupport || button == SettingsButtonGrid::FAQ;
}

} // namespace

void UISettingsView::Fields(FieldList& f) {
    using Self = UISettingsView;
    f("locationWidget", &Self::locationWidget)("backButton", &Self::backButton);
    f("marketplaceText", &Self::marketplaceText)("androidString", &Self::androidString)("iosString", &Self::iosString);
    f("notificationsToggle", &Self::notificationsToggle)("marketplaceToggle", &Self::marketplaceToggle);
    f("vibrationToggle", &Self::vibrationToggle)("vibrationRow", &Self::vibrationRow);
    f("soundToggle", &Self::soundToggle)("musicToggle", &Self::musicToggle);
    f("sensitivitySlider", &Self::sensitivitySlider);
    f("howToPlayButton", &Self::howToPlayButton)("tosButton", &Self::tosButton);
    f("privacyButton", &Self::privacyButton)("supportButton", &Self::supportButton);
    f("legalButton", &Self::legalButton)("faqButton", &Self::faqButton)("dlcConsentToggle", &Self::dlcConsentToggle);
    f("playerIdTextFormat", &Self::playerIdTextFormat)("playerIdText", &Self::playerIdText);
    f("buildVersionTextFormat", &Self::buildVersionTextFormat)("buildVersionText", &Self::buildVersionText);
}

void UISettingsView::Initialize() {
    SubscribeEvents();
    marketplaceText->SetContent(androidString);
}

void UISettingsView::SubscribeEvents() {
    // T follows from the event: bool for the switches, float for the slider. The handler holds the
    // event by reference, which works because the event is a member of this same view.
    const auto relay = [this]<class T>(auto& control, const Event<T>& event) {
        control->OnValueChanged.Add(this, [&event](T value) { event(value); });
    };
    relay(notificationsToggle, OnToggleNotifications);
    relay(marketplaceToggle, OnToggleMarketplace);
    relay(soundToggle, OnToggleSound);
    relay(musicToggle, OnToggleMusic);
    relay(dlcConsentToggle, OnToggleDLCConsent);
    relay(sensitivitySlider, OnChangeSensitivity);
    // This switch has a handler of its own, since it also gives a sample of the vibration.
    vibrationToggle->OnValueChanged.Add(this, &UISettingsView::OnVibrationChanged);

    Relay(backButton, OnClickBack);
    howToPlayButton->OnClick.Add(
        this, [] { App().UIManager()->ShowScreen<UIHowToPlayController>(ViewModelID::UIHowToPlayView); });
    const std::pair<Ref<Button>, SettingsButtonGrid> links[] = {{tosButton, SettingsButtonGrid::TermsOfService},
                                                                {privacyButton, SettingsButtonGrid::PrivacyPolicy},
                                                                {supportButton, SettingsButtonGrid::CustommerSupport},
                                                                {legalButton, SettingsButtonGrid::Legal},
                                                                {faqButton, SettingsButtonGrid::FAQ}};
    // The page is captured by value, because the array is gone when a button is pressed.
    for (const auto& [button, page] : links)
        button->OnClick.Add(this, [this, page] { OpenPage(page); });
}

void UISettingsView::Refresh() {
    // The player's basic info must be there before the first refresh, since value() requires it.
    playerIdText->SetContent(Format(playerIdTextFormat, ProfileManager::Player()->basicInfo.value().gamerId));
    // With the default format, version 3.1, spec name "live", build 42 and configuration 907 give
    // "VERSION: 3.1 - live-42-907".
    buildVersionText->SetContent(Format(buildVersionTextFormat, AppInfo::Version(), Constants::specName,
                                        AppInfo::BuildNumber(), ConfigManager::Version()));
    // The legal button is hidden when it has no address. The other links stay visible, and
    // OpenPage ignores a press on one without an address.
    legalButton->Object().SetActive(!ConfiguredAddress(SettingsButtonGrid::Legal).empty());
}

void UISettingsView::SetValues(const Profile::PlayerPreferences& preferences) {
    // The switch reads the flag for cups. EnableNotifications in the controller writes the same
    // value to both flags, so either one would do after a change made there.
    notificationsToggle->SetOnSilently(preferences.enabledZTNotifications);
    vibrationToggle->SetOnSilently(preferences.enabledHaptics);
    musicToggle->SetOnSilently(preferences.enabledMusic);
    soundToggle->SetOnSilently(preferences.enabledSound);
    sensitivitySlider->SetValueSilently(preferences.touchSensitivity);
    // The answer is kept for OnVibrationChanged, so SetValues has to run before the switch is
    // used. Until then the field is false and no sample is given.
    isHapticsSupported = App().IsHapticsSupported();
    vibrationRow->SetActive(isHapticsSupported);
    // This value doesn't come from the preferences that were passed in, but from the bundle
    // manager, where the controller also stores it.
    dlcConsentToggle->SetOnSilently(BundleManager::Instance().Consent().AutomaticDownload());
}

void UISettingsView::OnVibrationChanged(bool on) {
    // The event goes out first, so the listener has the new setting before the sample is felt.
    // Switching off gives no sample.
    OnToggleVibration(on);
    if (isHapticsSupported && on)
        Host::Current().Vibrate(Haptic::LightImpact);
}

/// The log gets the address without what is filled in, because that includes the device code.
void UISettingsView::OpenPage(SettingsButtonGrid button) {
    const std::string address = ConfiguredAddress(button);
    if (address.empty())
        return;
    L::Class("Opening url: " + address);
    Host::Current().OpenUrl(HasPlaceholders(button) ? CustomerSupportUtil::PopulateURLParams(address) : address);
}

} // namespace Quarrow::Vexa
