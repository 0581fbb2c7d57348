/*
 * Sends the player to the device's location settings and finishes by itself once the service is
 * found switched on. The view fills in the city and picks the instructions for a phone or a
 * desktop. The buttons work from the start of the show, but the signals of a return to the game
 * are heard only after it has ended. Both signals lead to one check, which either runs OnFinish
 * and closes, or leaves the popup as it is.
 */
#include "app/location/UILocationServicesPopupController.h"

#include "app/core/AppManager.h"
#include "app/device/NativeToolkit.h"
#include "app/location/LocationManager.h"
#include "runtime/device/Host.h"
#include "runtime/device/Lifecycle.h"

namespace Quarrow::Vexa {

const Registered<UILocationServicesPopupView> registeredUILocationServicesPopupView;

void UILocationServicesPopupView::Fields(FieldList& f) {
    using View = UILocationServicesPopupView;
    f("labelText", &View::labelText)("backButtons", &View::backButtons)("acceptButton", &View::acceptButton);
    f("iosInstructions", &View::iosInstructions)("androidInstructions", &View::androidInstructions);
    f("desktopInstructions", &View::desktopInstructions);
}

void UILocationServicesPopupView::Initialize() {
    Relay(acceptButton, OnClickAccept);
    // Whichever of these buttons is clicked, the controller hears the same event, so the layout
    // may hold several of them.
    for (const Ref<Button>& button : backButtons)
        Relay(button, OnClickBack);
    label = FormattedTMPText(labelText);
}

void UILocationServicesPopupView::Setup(std::string_view cityName) {
    label.SetText(cityName);
    const auto show = [](const std::vector<Ref<SceneObject>>& instructions, bool shown) {
        // The entries are used without a null test, so each one in the lists must be set. An empty
        // list is fine and shows nothing.
        for (const Ref<SceneObject>& instruction : instructions)
            instruction->SetActive(shown);
    };
    // With isPhone true, the desktop instructions are hidden; with false, they are shown and the
    // Android ones are hidden. Both are set on every call, so no earlier state remains.
    const bool isPhone = NativeToolkit::IsMobileRuntime();
    show(iosInstructions, false);
    show(androidInstructions, isPhone);
    show(desktopInstructions, !isPhone);
}

void UILocationServicesPopupController::OnShowStart() {
    UIController::OnShowStart();
    View()->Setup(LocationManager::PlayersCity());
    Listen(View()->OnClickAccept, &UILocationServicesPopupController::OnClickAcceptHandler);
    Listen(View()->OnClickBack, &UILocationServicesPopupController::OnClickBackHandler);
}

void UILocationServicesPopupController::OnShowEnd() {
    // Listening starts only here because a service that is already on would otherwise let the
    // popup finish while it is still opening.
    Listen(App().OnResumeApplication, &UILocationServicesPopupController::OnResumeApplication);
    Listen(Lifecycle::Current().OnFocus, &UILocationServicesPopupController::OnApplicationFocusChange);
}

void UILocationServicesPopupController::OnClickAcceptHandler() {
    // The popup stays open behind the settings; closing it is left to the check in
    // OnResumeApplication.
    NativeToolkit::OpenDeviceLocationSettings();
}

void UILocationServicesPopupController::OnClickBackHandler() {
    RunAndClose(Model()->OnCancel);
}

void UILocationServicesPopupController::OnApplicationFocusChange(bool hasFocus) {
    if (hasFocus)
        OnResumeApplication();
}

void UILocationServicesPopupController::OnResumeApplication() {
    // The events tell only that the player is back, so the state is read anew from the host. This
    // is the device's service, not the permission of the game, which has to be checked elsewhere.
    if (Host::Current().Status().location.enabledByUser)
        RunAndClose(Model()->OnFinish);
}

} // namespace Quarrow::Vexa
