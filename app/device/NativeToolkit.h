// The device's own alerts and settings pages, and whether the system allows notifications.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class NativeToolkit : public Component {
public:
    /// The component is made at first use, on an object of its own. A restart destroys it, and with it the callback of
    /// an open alert.
    static NativeToolkit& Instance();

    static bool IsMobileRuntime();
    /// Shows an alert with one button for each item, and calls back with the index of the pressed button. There is no
    /// callback when the player dismisses the alert without a button. On a desktop nothing happens.
    static void ShowAlert(std::string title, std::string message, std::vector<std::string> items,
                          std::function<void(int)> onValueSelectedAction);
    /// Always true on a desktop.
    static bool AreAndroidNotificationsEnabled();

    static void OpenDeviceNotificationSettings();
    static void OpenDeviceLocationSettings();
    static void OpenAppSettings();
};

} // namespace Quarrow::Vexa
