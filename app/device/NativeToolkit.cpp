/*
 * Passes alerts and requests for settings pages on to the host, and reads from it what the device
 * is and what it allows. The functions are static, so callers need no object. The component itself
 * serves as the owner of an alert's callback, which ties the callback to its lifetime.
 */
#include "app/device/NativeToolkit.h"

#include "app/log/L.h"
#include "runtime/device/Host.h"
#include "runtime/scene/ComponentType.h"
#include "runtime/scene/SceneObject.h"

namespace Quarrow::Vexa {

NativeToolkit& NativeToolkit::Instance() {
    static Ref<NativeToolkit> instance;
    // The Ref also tests false after a restart has destroyed the component, so the next call makes
    // a new one.
    if (!instance)
        instance = SceneObject::Create("NativeToolkit")->AddComponent<NativeToolkit>();
    return *instance;
}

bool NativeToolkit::IsMobileRuntime() {
    return Host::Current().Facts().isMobile;
}

void NativeToolkit::ShowAlert(std::string title, std::string message, std::vector<std::string> items,
                              std::function<void(int)> onValueSelectedAction) {
    if (!IsMobileRuntime())
        return;
    const auto onClickAlertButton = [handler = std::move(onValueSelectedAction)](int buttonIndex) {
        L::ClassFormat("NativeDialog - Button Clicked: {0}", buttonIndex);
        // A dismissal arrives here as a button index too, so it is logged but kept from the
        // handler.
        if (handler && buttonIndex != Alert::dismissed)
            handler(buttonIndex);
    };
    Host::Current().ShowAlert({std::move(title), std::move(message), std::move(items)},
                              {&Instance(), onClickAlertButton});
}

bool NativeToolkit::AreAndroidNotificationsEnabled() {
    return !IsMobileRuntime() || Host::Current().Status().notifications == Permission::Granted;
}

void NativeToolkit::OpenDeviceNotificationSettings() {
    Host::Current().OpenSettings(SettingsPage::Notifications);
}

void NativeToolkit::OpenDeviceLocationSettings() {
    Host::Current().OpenSettings(SettingsPage::Location);
}

void NativeToolkit::OpenAppSettings() {
    Host::Current().OpenSettings(SettingsPage::App);
}

} // namespace Quarrow::Vexa
