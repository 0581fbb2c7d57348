// The game of a tournament: timed gates with breaks between them, which all players play at the same time.
#pragma once

#include "analytics/ZentideAnalyticsInfo.h"
#include "game/session/MatchGameController.h"
#include "realtime/match/ZentideSession.h"
#include "tournament/PrizeDrawBag.h"

namespace Quarrow::Vexa {

class UIZentideController;

class ZentideGameController : public MatchGameController {
public:
    /// Throws when there is no match, and leads the player home.
    void Initialize() override;
    void TearDown() override;

protected:
    /// The game goes on without the player's gestures.
    virtual void PauseGameHandler();

private:
    void ShowScreen();
    void FollowEngine();
    void FollowSession();
    void CountForAnalytics();
    void SetupAnalytics();
    ZentideDynamicAnalyticsInfo CreateZentideAnalyticsDynamics();

    void UnPauseGameHandler();
    void OnCountdownFinishHandler();
    void GameOverHandler();
    void FinishGateHandler(int gateNumber, int totalGates, bool willBlockOut);
    void ProcessBlockout(bool isBlockoutWithGarbage);
    void UpdateSessionStatus();

    // The screen calls these.
    void ClickBlockOutContinueHandler();
    void ZentideWinAnimationFinishHandler();
    void ZentideBlockoutAnimationFinishHandler();
    void ClickQuitHandler();

    std::shared_ptr<Vexa::PrizeDrawBag> prizeDrawBag; // null when the player hasn't entered the event
    ZentideDynamicAnalyticsInfo dynamics;
    bool hasProcessedBlockout = false;
    std::shared_ptr<ZentideSession> zentideSession;
    Ref<UIZentideController> screen;
};

} // namespace Quarrow::Vexa
