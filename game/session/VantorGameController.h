// The battle: all players of a match play on one seed, and the game server decides who is out. This controller starts
// the engine at the match's moment, and tells the server everything that the player does.
#pragma once

#include "game/session/BaseGameController.h"
#include "game/session/MatchReport.h"

namespace Quarrow::Vexa {

class UIMultiplayerGameController;
class VantorSession;

class VantorGameController : public BaseGameController {
public:
    /// Throws when there is no match, and leads the player home.
    void Initialize() override;
    /// Does nothing: the subscriptions end with the engine, the session and this controller.
    void UnSubscribeCallBacks() {}

protected:
    std::int32_t GetEngineSeed() const override;
    /// The battle goes on without the player's gestures.
    virtual void ClickPauseHandler();

private:
    void TakeMatch();
    void ShowScreen();
    void ScheduleStart();
    void StartOnTime();
    void ReportToServer();
    void FollowSession();

    void UnPauseGame();
    void DecidedHandler();
    void ClickQuitHandler();
    void FinishVantor();

    std::shared_ptr<VantorSession> vantorSession;
    MatchReport report;
    Ref<UIMultiplayerGameController> screen;
};

} // namespace Quarrow::Vexa
