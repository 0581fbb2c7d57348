/*
 * Lets the player pick an avatar and keeps the choice in a draft of the preferences. The draft
 * begins when the screen starts to show, each choice is saved into it, and going back or pausing
 * the game sends it.
 */
#include "ui/screens/profile/UIProfileController.h"

#include "analytics/AnalyticsManager.h"
#include "app/core/AppManager.h"
#include "app/media/AvatarManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "ui/screens/Navigation.h"
#include "ui/widgets/PlayerName.h"

namespace Quarrow::Vexa {

void UIProfileController::OnShowStart() {
    UIController::OnShowStart();
    preferences.Begin();
    // From the start, so that a tile that is pressed while the screen still comes in has its effect.
    Listen(App().OnPauseApplication, &UIProfileController::PauseApplicationHandler);
    Listen(View()->OnClickBack, &UIProfileController::ClickBackHandler);
    Listen(View()->OnAvatarSelected, &UIProfileController::AvatarSelectedHandler);
}

void UIProfileController::OnRefresh() {
    View()->SetPlayerUsername(VisibleName(ProfileManager::Player()->basicInfo.value().name));
    // Stores the present revision and compares the one before: going from 4 to 5 draws the avatars
    // anew, staying at 5 doesn't. The name is set on every refresh.
    if (std::exchange(configuration, ConfigManager::Rev()) != ConfigManager::Rev())
        ShowAvatars();
}

void UIProfileController::ShowAvatars() {
    const AvatarManager& avatars = *App().AvatarManager();
    View()->SetPlayerAvatar(avatars.GetSpriteFromId(preferences->selectedAvatar));
    // SetAvatarGrid only adds tiles, so the old ones have to go first.
    View()->ClearAvatarGrid();
    View()->SetAvatarGrid(avatars.GetAllAvatarItems(), preferences->selectedAvatar);
}

void UIProfileController::OnHideEnd() {
    View()->ClearAvatarGrid();
    UIController::OnHideEnd();
}

void UIProfileController::AvatarSelectedHandler(const std::string& avatarId) {
    preferences->selectedAvatar = avatarId;
    SaveSettings();
}

void UIProfileController::ClickBackHandler() {
    // Sent before the change of screen, while the draft is still in use here.
    SendUpdateRequest();
    ShowHomeScreen();
}

void UIProfileController::PauseApplicationHandler() {
    SendUpdateRequest();
}

void UIProfileController::SaveSettings() {
    // Analytics hears of the avatar only if the save reports success.
    if (preferences.Save())
        App().Analytics()->SetAvatarId(preferences->selectedAvatar);
}

void UIProfileController::SendUpdateRequest() {
    preferences.Send();
}

} // namespace Quarrow::Vexa
