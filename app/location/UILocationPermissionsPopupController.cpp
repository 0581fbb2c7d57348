/*
 * Shows how to allow the location on the player's platform, and watches for the return from the
 * system's settings. The controller hands the city to the view when the show starts, and listens
 * to the buttons and the focus once it has ended. The settings button leaves the popup open, so
 * finishing depends on a later focus change that finds the permission granted. The back button
 * cancels at once.
 */
#include "app/location/UILocationPermissionsPopupController.h"

#include "app/core/AppManager.h"
#include "app/device/NativeToolkit.h"
#include "app/location/LocationManager.h"
#include "runtime/device/HostRecords.h"
#include "runtime/device/Lifecycle.h"

namespace Quarrow::Vexa {

const Registered<UILocationPermissionsPopupView> registeredUILocationPermissionsPopupView;

void UILocationPermissionsPopupView::Fields(FieldList& f) {
    using View = UILocationPermissionsPopupView;
    f("backButton", &View::backButton)("goToSettingsButton", &View::goToSettingsButton);
    f("instructionText", &View::instructionText);
    f("iosInstructions", &View::iosInstructions)("androidInstructions", &View::androidInstructions);
}

void UILocationPermissionsPopupView::Initialize() {
    Relay(backButton, OnClickBack);
    Relay(goToSettingsButton, OnClickGoToSettings);
    // Binds the format to its label, which Setup relies on, so this has to run before Setup.
    instruction = FormattedTMPText(instructionText);
}

void UILocationPermissionsPopupView::Setup(std::string_view cityName) {
    instruction.SetText(cityName);
    const bool isAndroid = AppIdentity::platform == "Android";
    // On "Android" the pairs are (androidInstructions, true) and (iosInstructions, false). Every
    // other platform name swaps the two flags, so exactly one set is chosen.
    for (const auto& [instructions, shown] : {std::pair(androidInstructions, isAndroid), {iosInstructions, !isAndroid}})
        if (instructions)
            instructions->SetActive(shown);
}

void UILocationPermissionsPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Setup(LocationManager::PlayersCity());
}

void UILocationPermissionsPopupController::OnShowEnd() {
    using Self = UILocationPermissionsPopupController;
    Listen(View()->OnClickBack, [this] { RunAndClose(Model()->OnCancel); });
    Listen(View()->OnClickGoToSettings, NativeToolkit::OpenAppSettings);
    Listen(Lifecycle::Current().OnFocus, &Self::OnApplicationFocusChange);
}

void UILocationPermissionsPopupController::OnApplicationFocusChange(bool hasFocus) {
    // Losing the focus also raises this event and is ignored. After a return without the
    // permission the popup stays open, so the player can try again or go back.
    if (!hasFocus || App().LocationManager()->GetPermissionState() != LocationAuthState::AUTHORIZED)
        return;
    // The close is asked for before OnFinish runs, so a popup which that callback opens comes
    // after this one.
    Close();
    Run(Model()->OnFinish);
}

} // namespace Quarrow::Vexa
