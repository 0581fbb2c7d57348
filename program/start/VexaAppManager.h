// The game's application object. It makes the managers at the start and opens the first screen.
#pragma once

#include "app/core/AppManager.h"

#include <string>

namespace Quarrow::Vexa {

class VexaAppManager : public AppManager {
public:
    static constexpr std::string_view scene = "scenes/DravixVantor";

    void ResetApp() override;
    /// Shows a popup whose only button ends the game.
    void ShowQuitPopup(const std::string& title, const std::string& message, const std::string& action);

protected:
    Routine LoadManagers() override;
    void ShowFirstScreen() override;
    void LoadInitScene() override { Scene::Load(scene); }

private:
    void CreateScreenManagers();
    void CreateEarlyManagers();
    void CreateBackend();
    void CreateLateManagers();
    void ApplyHapticsDefault();
    bool TryShowTurnOnNotificationsPopup();
};

} // namespace Quarrow::Vexa
