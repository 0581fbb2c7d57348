// The profile screen. A chosen avatar is seen at once, and goes to the server when the player leaves the screen or the
// game.
#pragma once

#include "app/views/UIController.h"
#include "ui/screens/PreferencesDraft.h"
#include "ui/screens/profile/UIProfileView.h"

namespace Quarrow::Vexa {

class UIProfileController : public UIController<UIProfileView> {
    void OnShowStart() override;
    void OnHideEnd() override;

    void AvatarSelectedHandler(const std::string& avatarId);
    void ClickBackHandler();
    void PauseApplicationHandler();

    void SaveSettings();
    void SendUpdateRequest();

    PreferencesDraft preferences;
};

} // namespace Quarrow::Vexa
