/*
 * Shows whether notifications are enabled, and flips the preference on each click. Initialize and
 * the click handler both draw through Setup, which needs the image that OnCreate looks up. The
 * click subscription lasts only while the component is enabled.
 */
#include "ui/widgets/UISubscribeButton.h"

#include "app/profile/ProfileManager.h"
#include "app/profile/UnsentPreferences.h"

namespace Quarrow::Vexa {

const Registered<UISubscribeButton> registeredUISubscribeButton;

void UISubscribeButton::Fields(FieldList& f) {
    using Self = UISubscribeButton;
    f("spriteOn", &Self::spriteOn)("spriteOff", &Self::spriteOff);
    f("colorOn", &Self::colorOn)("colorOff", &Self::colorOff);
    f("title", &Self::title)("titleOn", &Self::titleOn)("titleOff", &Self::titleOff);
}

void UISubscribeButton::OnCreate() {
    button = Object().GetComponent<Button>();
    image = Object().GetComponent<Image>();
}

void UISubscribeButton::OnEnable() {
    button->OnClick.Add(this, &UISubscribeButton::OnClickHandler);
}

void UISubscribeButton::OnStart() {
    // A caller may have set the button up before it starts, and the default look must not replace
    // that state.
    if (!isSetUp)
        Setup(false);
}

void UISubscribeButton::OnDisable() {
    if (button)
        button->OnClick.Remove(this, &UISubscribeButton::OnClickHandler);
}

void UISubscribeButton::Initialize(const Profile::PlayerPreferences& preferences) {
    Setup(preferences.enabledNotifications);
}

void UISubscribeButton::Setup(bool subscribed) {
    isSetUp = true;
    title->SetContent((subscribed ? titleOn : titleOff)->Content());
    title->color = subscribed ? colorOff : colorOn;
    image->SetSprite(subscribed ? spriteOn : spriteOff);
}

void UISubscribeButton::OnClickHandler() {
    // This refers to the player's own profile, so the flip changes it in place. The new state
    // follows from the stored preference, not from what the button shows.
    Profile::PlayerPreferences& preferences = ProfileManager::Player()->playerPreferences.value();
    preferences.enabledNotifications = !preferences.enabledNotifications;
    Setup(preferences.enabledNotifications);
    // This comes last, so the preference already holds its new value when Send runs.
    UnsentPreferences::Instance().Send();
}

} // namespace Quarrow::Vexa
