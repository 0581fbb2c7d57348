// The device's own alerts and settings pages, and whether it lets the game notify.
#pragma once

#include "app/Names.h"
#include "runtime/scene/Component.h"

namespace Quarrow::Vexa {

class NativeToolkit : public Component {
public:
    /// On an object of its name, made at first use. An alert's answer is lost with it when the application restarts.
    static NativeToolkit& Instance();

    static bool IsMobileRuntime();
    /// One button for each item; the handler gets the index of the pressed one. Off mobile nothing happens, and an
    /// alert that is dismissed without a button doesn't answer.
    static void ShowAlert(std::string title, std::string message, std::vector<std::string> items,
                          std::function<void(int)> onValueSelectedAction);
    /// Always true off mobile.
    static bool AreAndroidNotificationsEnabled();

    static void OpenDeviceNotificationSettings();
    static void OpenDeviceLocationSettings();
    static void OpenAppSettings();
};

} // namespace Quarrow::Vexa
