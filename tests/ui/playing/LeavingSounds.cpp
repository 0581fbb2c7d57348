// The press of a button that leaves something is heard, although it may end a game with all its sounds.
#include "engine/DravixEngine.h"
#include "game/session/MinigameManager.h"
#include "protocol/config.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/controls/Button.h"
#include "tests/support/game/BattleLink.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"
#include "tournament/lobby/UIZentLobbyController.h"
#include "ui/screens/battle/UILobbyController.h"

namespace Quarrow::Vexa {
namespace {

using Testing::BattleLink;

class LeavingTest : public ScreenTest {
protected:
    // A source counts while it is still playing, so a clip that has ended or was stopped is not
    // heard. The clip is read after IsPlaying, so an idle source is not asked for one.
    static bool IsHeard(std::string_view clip) {
        return std::ranges::any_of(Scene::FindComponents<AudioSource>(), [&](const Ref<AudioSource>& source) {
            return source->IsPlaying() && source->clip->Name() == clip;
        });
    }

    void Open(const char* button) { finger.Tap(UI().CurrentScreenView()->Object().Find(button)); }
    void Begin(Config::GameMode mode) {
        App().MinigameManager()->StartMinigame(mode);
        PlayUntil([] { return App().MinigameManager()->IsPlayerPlaying(); });
    }
    void PlayBattle() {
        link = BattleLink::Join(notices);
        link->OnBattleStart(3);
        Begin(Config::GameMode::Vantor);
    }
    // EventToEnter is dereferenced, so the manager must have an event to offer at this moment.
    void JoinCup() {
        link = BattleLink::JoinCup(notices);
        App().ZentideManager()->EnterZentide(*App().ZentideManager()->EventToEnter());
    }
    void PlayCup() {
        JoinCup();
        link->OnBattleStart(3);
        Begin(Config::GameMode::Zentide);
    }
    // Pieces dropped without being moved pile up until the game is over. Nothing else ends this
    // loop, so a game has to be running, which Begin waits for.
    void BlockOut() {
        while (!App().MinigameManager()->MainPlayerEngine().IsGameOver())
            keyboard.Press(Key::Space);
    }
    void Pause() { keyboard.Press(Key::Escape); }

    BattleLink::Notices notices;
    // The fixture holds the link so that a row can still win or lose the battle after PlayBattle
    // has returned. Each join replaces the link before it.
    Ref<BattleLink> link;
};

TEST_F(LeavingTest, ThePressIsHeardWhateverItEnds) {
    // The order matters for the last row. It has no way of its own, because Continue in
    // UIZentideView opens the popup that it looks for.
    const struct {
        const char* view; // in which the button is
        const char* button;
        Action enter; // from the home screen; without it, the button before leads there
    } ways[] = {
        {"UISettingsView", "Back", [&] { Open("Settings"); }},
        {"UIProfileView", "Back", [&] { Open("Profile"); }},
        {"UIInboxView", "Back", [&] { Open("Inbox"); }},
        {"UIThemeSelectionView", "Back", [&] { Open("Themes"); }},
        {"UIQuitGamePopupView", "Quit", [&] { Begin(Config::GameMode::Marathon), Pause(); }},
        {"UIMarathonBlockoutPopupView", "Done", [&] { Begin(Config::GameMode::Marathon), BlockOut(); }},
        {"UILobbyView", "Leave",
         [&] {
             link = BattleLink::Join(notices);
             UI().ShowScreen<UILobbyController>(ViewModelID::UILobbyView);
         }},
        {"UILeaveBattlePopupView", "Quit", [&] { PlayBattle(), Pause(); }},
        {"UIVantorBlockoutPopupView", "Done", [&] { PlayBattle(), link->OnCurrentPlayerLose(); }},
        {"UIVantorVictoryPopupView", "Done", [&] { PlayBattle(), link->OnCurrentPlayerWin(); }},
        {"UIZentLobbyView", "Leave",
         [&] {
             JoinCup();
             UI().ShowScreen<UIZentLobbyController>(ViewModelID::UIZentLobbyView);
         }},
        {"UILeaveCupPopupView", "Quit", [&] { PlayCup(), Pause(); }},
        {"UIZentideView", "Continue", [&] { PlayCup(), BlockOut(); }},
        {"UIZentideEndGameVideoPopupView", "Continue", nullptr},
    };
    StartAtHome();
    for (const auto& [view, button, enter] : ways) {
        SCOPED_TRACE(view);
        if (enter) {
            // A row with a way starts from the home screen, so whatever the row before has ended
            // must be gone first.
            PlayUntilOnly("UIGameSelectionView");
            enter();
        }
        const Ref<Button> pressed = PlayUntilShown(view)->Find(button)->GetComponent<Button>();
        // The way here may itself have pressed a button, such as Settings on the home screen.
        // Waiting for silence keeps that press from passing for this one.
        PlayUntil([&] { return pressed->IsUsable() && !IsHeard("press"); });
        finger.Tap(pressed);
        // By now the tap has begun to act, so a sound that was cut off with the game would be
        // missing here.
        Play(0.05);
        EXPECT_TRUE(IsHeard("press"));
    }
}

} // namespace
} // namespace Quarrow::Vexa
