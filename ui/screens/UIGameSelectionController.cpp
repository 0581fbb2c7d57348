/*
 * Fills the home screen from the profile and the active settings. The view sets the name when it
 * is initialized; the controller sets the portrait at each showing, then starts the music and asks
 * for a poll of everything.
 */
#include "ui/screens/UIGameSelectionController.h"

#include "app/core/AppManager.h"
#include "app/media/AudioManager.h"
#include "app/media/AvatarManager.h"
#include "app/polling/PollingManager.h"
#include "app/profile/ProfileManager.h"
#include "app/util/TextUtil.h"
#include "backend/ConfigManager.h"

namespace Quarrow::Vexa {

const Registered<UIGameSelectionView> registeredUIGameSelectionController;

void UIGameSelectionView::Fields(FieldList& f) {
    f("playerAvatar", &UIGameSelectionView::playerAvatar)("playerName", &UIGameSelectionView::playerName);
}

void UIGameSelectionView::Initialize() {
    const int mostCharacters = ConfigManager::Active().settings->playerNameMaxLength;
    // Only the shown text is cut, not the name in the profile. With a limit of 8, "Marguerite"
    // appears as "Margueri".
    playerName->SetContent(TextUtil::SubstrChar(ProfileManager::Player()->basicInfo.value().name, 0, mostCharacters));
}

void UIGameSelectionController::OnShowStart() {
    UIController::OnShowStart();
    SubscribeToView();
    const std::string& avatar = ProfileManager::Player()->playerPreferences.value().selectedAvatar;
    View()->SetPlayerAvatar(App().AvatarManager()->GetSpriteFromId(avatar));
    PlayHomeMusic();
    App().PollingManager()->ForcePollAll();
}

void UIGameSelectionController::SubscribeToView() {
    Listen(App().OnPauseApplication, &UIGameSelectionController::PauseApplicationHandler);
}

void UIGameSelectionController::PlayHomeMusic() {
    AudioManager& audio = *App().Audio();
    const auto volume = float(ConfigManager::Active().settings->homescreenMusicVolume);
    audio.PlayMusic(audio.Constants().bgmHomeScreen, true, volume, false);
}

void UIGameSelectionController::PauseApplicationHandler() {
    // Requested when the app pauses, so that it is already in place when the app resumes.
    App().ResetServerTimeOnResume();
}

} // namespace Quarrow::Vexa
