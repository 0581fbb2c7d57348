#include "app/errors/ErrorManager.h"
#include "app/pools/VexaPoolManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "backend/requests/NetworkStatusManager.h"
#include "engine/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "runtime/core/Time.h"
#include "runtime/device/DesktopFacts.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/motion/Tween.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LongBoard.h"
#include "themes/framework/DravixThemeCatalog.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/first-run/UIAskForNameScreenController.h"
#include "ui/screens/inbox/UIInboxController.h"
#include "ui/screens/profile/UIProfileController.h"
#include "ui/screens/rankings/UILeaderboardController.h"
#include "ui/screens/settings/UIHowToPlayController.h"
#include "ui/screens/settings/UISettingsController.h"

namespace Quarrow::Vexa {
namespace {

class AnHourOfScreens : public Testing::GameTest {
protected:
    /// On a small screen, as nearly all of the time goes into the pictures.
    AnHourOfScreens() : TestOn({240, 519}) {}

    void Look() {
        Play(1);
        DrawnFrame();
    }

    void FillLists() {
        const Testing::LongBoard board(server, 500, 203);
        server.EditPlayer([](Profile::Player& player) {
            for (int i = 0; i < 20; ++i) {
                const std::string title = "Message " + std::to_string(i);
                player.inboxMessages.emplace_back(title, title, "All about it", 0, true, true, i % 2 ? "news" : "prize",
                                                  "test");
            }
        });
        App().ServerConnection()->RequestPlayerPoll({});
    }

    /// The rankings on several pages, and the inbox with a message and the form for a prize.
    void VisitLists() {
        App().UIManager()->ShowScreen<UILeaderboardController>(ViewModelID::UILeaderboardView);
        Look();
        PlayUntilShown("UILeaderboardView");
        for (int i = 0; i < 4; ++i)
            finger.Flick({120, 250}, {0, i % 2 ? -150 : 200});
        Look();
        for (const char* message : {"Message 0", "Message 1"}) {
            App().UIManager()->ShowScreen<UIInboxController>(ViewModelID::UIInboxView);
            Look();
            Press(message);
            Look();
            finger.Flick({120, 200}, {0, 100});
        }
    }

    void VisitScreens() {
        App().UIManager()->ShowScreen<UIHowToPlayController>(ViewModelID::UIHowToPlayView);
        Look();
        finger.Flick({120, 200}, {0, 100});
        App().UIManager()->ShowScreen<UIAskForNameScreenController>(ViewModelID::UIAskForNameScreenView);
        Look();
        App().UIManager()->ShowScreen<UISettingsController>(ViewModelID::UISettingsView);
        Look();
        App().UIManager()->ShowScreen<UIProfileController>(ViewModelID::UIProfileView);
        Look();
        VisitLists();
        ShowHomeScreen();
        Look();
    }

    /// Closed before it exists, on its way in, and at rest.
    void WaitBehindPopups() {
        for (const int frames : {0, 5, 40}) {
            const auto popup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView);
            Frames(frames);
            App().UIManager()->ClosePopup(popup);
            Look();
        }
        App().ErrorManager()->ShowErrorPopup("Oh dear", "That went wrong.", "Fine", {});
        Look();
        Press("Fine");
    }

    /// The player finds no rankings, and is then asked to try again. No video of the home screen is on its way when the
    /// server goes, because the heap would have one more or less from then on.
    void LoseTheConnection() {
        App().UIManager()->ShowScreen<UISettingsController>(ViewModelID::UISettingsView);
        Look();
        server.SetListening(false);
        App().UIManager()->ShowScreen<UILeaderboardController>(ViewModelID::UILeaderboardView);
        PlayUntil([&] { return std::ranges::count(Texts(), "No connection") > 0; });
        NetworkStatusManager::Instance().RequestRetryTicket(3);
        PlayUntilShown("UIGenericPopupView");
        server.SetListening(true);
        Press("RETRY");
        ShowHomeScreen();
        Look();
    }

    void PlayARound() {
        VisitScreens();
        WaitBehindPopups();
        LoseTheConnection();
        Lifecycle::Report(Lifecycle::Change::Pause);
        Look();
        Lifecycle::Report(Lifecycle::Change::Resume);
        Look();
        TakeSounds();
        host.TakeCalls();
    }

    /// Good play for some seconds, and then to the end, or out through the pause.
    void PlayAGame(bool toTheEnd, int seconds = 30) {
        Engine::DravixEngine& engine = StartSolo();
        Engine::ScriptedPlayer player(engine);
        for (int frame = 0; frame < seconds * 60; ++frame) {
            player.Act();
            Frame();
        }
        Look();
        player.givesUp = true;
        if (toTheEnd)
            PlayUntil([&] { return player.Act(), engine.IsGameOver(); });
        else
            keyboard.Press(Key::Escape);
        Play(2);
        Look();
        Press(toTheEnd ? "Done" : "Quit");
        Look();
        TakeSounds();
        host.TakeCalls();
    }

    /// Plays well for as long as that takes against the bots, or gives up at once.
    void PlayABattle(bool wins) {
        Press("Battle");
        PlayUntil([] { return App().MinigameManager()->IsPlayerPlaying(); });
        Engine::ScriptedPlayer player(App().MinigameManager()->MainPlayerEngine());
        player.givesUp = !wins;
        for (int frame = 0; App().MinigameManager()->IsPlayerPlaying(); ++frame) {
            if (frame % 2 == 0)
                player.Act();
            Frame();
        }
        Look();
        Play(8);
        Press("Done");
        Look();
        TakeSounds();
        host.TakeCalls();
    }

    void Restart() {
        App().RestartApp();
        Frame();
        PlayUntilShown("UIGameSelectionView");
    }

    /// Draws a minute of the home screen's feed, which is all of it, below a popup, and then waits for the start of a
    /// video. So the renderer's buffers have room for the largest picture, the atlas has the sprites of all videos, and
    /// the last picture is the same each time.
    void WatchTheFeed() {
        App().ErrorManager()->ShowErrorPopup("Oh dear", "That went wrong.", "Fine", {});
        for (int picture = 0; picture < 900; ++picture) {
            Frames(3);
            DrawnFrame();
        }
        Press("Fine");
        Look();
        for (const bool isOn : {false, true})
            PlayUntil([&] { return (std::ranges::count(Texts(), "Tap or ↑ to turn") > 0) == isOn; }, 60);
        Play(2);
        DrawnFrame();
    }

    /// The objects of the scene, the idle ones of the pools, the routines and the tweens.
    static std::vector<std::size_t> Counts() {
        return {std::size_t(Scene::ObjectCount()), std::size_t(App().PoolManager()->Object().ChildCount()),
                Routines::Current().Count(), Tweens::Current().Count()};
    }

    void ExpectNoGrowth(double seconds, const std::function<void()>& round, std::size_t partsOfRound = 1,
                        std::int64_t most = 64 << 10) { // half of it for a last picture with more on the cup's banner
        OpenWindow();
        StartAtHome();
        FillLists();
        for (std::size_t parts = 0; parts < 40;
             parts += partsOfRound) // until the server's and the client's short memories are full
            round();
        WatchTheFeed();
        const std::int64_t before = ReadDesktopUsage({}).heapUsedBytes;
        const std::vector<std::size_t> counts = Counts();
        ASSERT_GT(before, 1 << 20);

        int rounds = 0;
        for (const double end = Time::Now() + seconds; Time::Now() < end; ++rounds)
            round();

        WatchTheFeed();
        const std::int64_t growth = ReadDesktopUsage({}).heapUsedBytes - before;
        std::cout << "The heap had " << before << " bytes, and grew by " << growth << " in " << rounds << " rounds\n";
        EXPECT_LT(growth, most);
        EXPECT_EQ(Counts(), counts);
    }
};

TEST_F(AnHourOfScreens, TakesNoMoreMemoryAndNoMorePooledObjects) {
    ExpectNoGrowth(3600, [this] { PlayARound(); });
}

TEST_F(AnHourOfScreens, NorDoGames) {
    ExpectNoGrowth(3600, [this] {
        server.EditPlayer([](Profile::Player& player) { player.rateUsConfig->hasRated = true; });
        PlayAGame(true);
        PlayAGame(false);
    });
}

TEST_F(AnHourOfScreens, NorDoBattles) {
    int battles = 0;
    ExpectNoGrowth(1200, [&] { PlayABattle(++battles % 10 == 0); });
}

TEST_F(AnHourOfScreens, NorDoThemes) {
    std::vector<Theme::DravixThemeSelector::Theme> themes =
        Resources::Require<Theme::DravixThemeCatalog>("themes/catalog")->List();
    std::ranges::reverse(themes); // the first theme comes last, as its pools don't grow by chance
    const auto playAll = [&] {
        server.EditPlayer([](Profile::Player& player) { player.rateUsConfig->hasRated = true; });
        for (const auto& theme : themes) {
            ProfileManager::Player()->playerPreferences->selectedTheme = theme.id;
            PlayAGame(false, 10);
            for (int picture = 0; picture < 100; ++picture) // each renders a sprite ahead
                DrawnFrame();
        }
    };
    // Once more or less for a picture of a theme, whatever the number of rounds.
    ExpectNoGrowth(300, playAll, themes.size(), 1 << 20);
}

TEST_F(AnHourOfScreens, NorDoRestarts) {
    ExpectNoGrowth(1200, [this] {
        Restart();
        PlayARound();
    });
}

} // namespace
} // namespace Quarrow::Vexa
