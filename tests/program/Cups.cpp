// A whole cup with the local server, from the banner on the home screen to the way back.
#include "app/profile/ProfileManager.h"
#include "game/session/MinigameManager.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {
namespace {

class CupTest : public ScreenTest {
protected:
    static constexpr const char* home = "UIGameSelectionView";

    static const ZentideManager& Tournament() { return *App().ZentideManager(); }
    /// Enters the next cup by the banner, before its lobby opens.
    void Enter() {
        StartAtHome();
        PlayUntil([] { return Tournament().ZentEventInfo()->phase == EventPhase::Preview; }, 300);
        finger.Tap(UI().CurrentScreenView()->Object().Find("Cup"));
        PlayUntilShown("UIZentideDetailsView");
    }
};

TEST_F(CupTest, ThePlayerComesFromTheBannerIntoTheGameAndHome) {
    Enter();
    PlayUntilShown("UIZentideLegalPopupView", 60);
    Press("Accept");
    PlayUntilShown("UIZentLobbyView");
    PlayUntil([] { return Tournament().GlobalActivePlayers() > 50; }, 60);
    PlayUntilShown("UIZentideView", 60);
    PlayUntil([] { return App().MinigameManager()->IsPlayerPlaying(); });
    PlayUntil([this] { return Has(Texts(), "Blocked out"); }, 200);
    Play(4);
    Press("Continue");
    PlayUntilShown("UIPrizeDrawsSummaryPopupView");
    Press("Continue");
    PlayUntilShown("UIZentideEndGameVideoPopupView");
    Press("Home");
    PlayUntilOnly(home);
}

} // namespace
} // namespace Quarrow::Vexa
