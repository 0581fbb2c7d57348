/*
 * Shows fatal errors through the ErrorManager. The restart or the quitting happens in the callback
 * of the button, after these functions have returned.
 */
#include "backend/requests/FatalPopups.h"

#include "app/core/AppManager.h"
#include "app/errors/ErrorManager.h"
#include "app/log/L.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "app/views/popups/UIGenericPopupController.h"
#include "runtime/device/Host.h"
#include "runtime/device/Lifecycle.h"

namespace Quarrow::Vexa {

void ShowRestartPopup(const Protocol::Error& error) {
    const std::string logInfo =
        Format("Reason: {0} - Details: {1}", VEXA::NameOf(error.errorReason), std::string(error.errorDetails));
    App().ErrorManager()->ErrorPopup("Oops", "Something went wrong", logInfo, "Restart", [] {
        App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView);
        App().RestartApp();
    });
}

void ShowServerPopup(const Protocol::ErrorPopup& popup) {
    L::Class("#### " + popup.message);
    // Throws std::out_of_range when the list of buttons is empty.
    const Protocol::ErrorButton& button = popup.buttons.at(0);
    // The button is captured by value, since the popup it belongs to may be gone when the player
    // presses.
    const Action onPress = [button] {
        if (button.action == Protocol::ErrorButtonAction::OpenUrl)
            Host::Current().OpenUrl(button.url);
        // Runs for every action, so with OpenUrl the page is requested first and the game quits
        // after that.
        Lifecycle::RequestQuit();
    };
    App().ErrorManager()->ShowErrorPopup(std::make_shared<UIGenericPopupModel>(
        AssetIdOf(ViewModelID::UIGenericPopupView), popup.title, popup.message, button.display, onPress));
}

} // namespace Quarrow::Vexa
