/*
 * Picks the screen to open, so that callers need to know neither its controller nor its view id.
 */
#include "ui/screens/Navigation.h"

#include "app/core/AppManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "ui/screens/first-run/UIAskForNameScreenController.h"
#include "ui/screens/home/UIGameSelectionController.h"

namespace Quarrow::Vexa {

void ShowHomeScreen() {
    App().UIManager()->ShowScreen<UIGameSelectionController>(ViewModelID::UIGameSelectionView);
}

void ShowNameOrHomeScreen() {
    // Only a name of exactly one space opens the name screen; any other text leads home.
    if (ProfileManager::Player()->basicInfo.value().name == " ")
        App().UIManager()->ShowScreen<UIAskForNameScreenController>(ViewModelID::UIAskForNameScreenView);
    else
        ShowHomeScreen();
}

} // namespace Quarrow::Vexa
