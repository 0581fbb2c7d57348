// The game of a battle, which the last player left wins. It starts for all players at the moment that the server sets.
#pragma once

#include "game/session/MatchGameController.h"

namespace Quarrow::Vexa {

class UIMultiplayerGameController;
class VantorSession;

class VantorGameController : public MatchGameController {
public:
    /// Throws when there is no match, and leads the player home.
    void Initialize() override;
    /// Does nothing: the subscriptions end with the engine, the session and this controller.
    void UnSubscribeCallBacks() {}

protected:
    /// The battle goes on without the player's gestures.
    virtual void ClickPauseHandler();

private:
    void ShowScreen();
    void ScheduleStart();
    void StartOnTime();
    void FollowEngine();
    void FollowSession();

    void UnPauseGame();
    void UpdateSessionStatus();
    void ClickQuitHandler();

    std::shared_ptr<VantorSession> vantorSession;
    Ref<UIMultiplayerGameController> screen;
};

} // namespace Quarrow::Vexa
