/*
 * Passes the click on the button through an event of the view to the controller, which listens
 * only once the transition in has ended and then opens the home screen.
 */
#include "ui/screens/first-run/UIStartupScreenController.h"

#include "ui/screens/Navigation.h"

namespace Quarrow::Vexa {

const Registered<UIStartupScreenView> registeredUIStartupScreenController;

void UIStartupScreenView::Fields(FieldList& f) {
    f("changeScreenButton", &UIStartupScreenView::changeScreenButton);
}

void UIStartupScreenView::Initialize() {
    Relay(changeScreenButton, OnChangeScreenClicked);
}

void UIStartupScreenController::OnShowEnd() {
    Listen(View()->OnChangeScreenClicked, [] { ShowHomeScreen(); });
}

} // namespace Quarrow::Vexa
