// The game of a tournament: timed gates with breaks between them, which all players play at the same time. The server
// replays the player's inputs, and decides who is out and who wins.
#pragma once

#include "analytics/ZentideAnalyticsInfo.h"
#include "game/session/BaseGameController.h"
#include "game/session/MatchReport.h"
#include "realtime/match/ZentideSession.h"
#include "tournament/PrizeDrawBag.h"

namespace Quarrow::Vexa {

class UIZentideController;

class ZentideGameController : public BaseGameController {
public:
    /// Throws when there is no match, and leads the player home.
    void Initialize() override;
    void TearDown() override;

protected:
    std::int32_t GetEngineSeed() const override;
    /// The game goes on without the player's gestures.
    virtual void PauseGameHandler();

private:
    void TakeMatch();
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
    void FinishZentide();

    // The screen calls these.
    void ClickBlockOutContinueHandler();
    void ZentideWinAnimationFinishHandler();
    void ZentideBlockoutAnimationFinishHandler();
    void ClickQuitHandler();

    std::shared_ptr<Vexa::PrizeDrawBag> prizeDrawBag; // null when the player hasn't entered the event
    ZentideDynamicAnalyticsInfo dynamics;
    bool hasProcessedBlockout = false;
    std::shared_ptr<ZentideSession> zentideSession;
    MatchReport report;
    Ref<UIZentideController> screen;
};

} // namespace Quarrow::Vexa
