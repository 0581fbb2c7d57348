// The profile screen. A chosen avatar is seen at once, and goes to the server when the player leaves the screen or the
// game.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/PreferencesDraft.h"
#include "ui/screens/profile/UIProfileView.h"

namespace Quarrow::Vexa {

class UIProfileController : public UIController<UIProfileView> {
    void OnShowStart() override;
    void OnRefresh() override;
    void OnHideEnd() override;

    void ShowAvatars();
    void AvatarSelectedHandler(const std::string& avatarId);
    void ClickBackHandler();
    void PauseApplicationHandler();

    void SaveSettings();
    void SendUpdateRequest();

    PreferencesDraft preferences;
    int configuration = 0; // the revision of the configuration to which the shown avatars belong
};

} // namespace Quarrow::Vexa
