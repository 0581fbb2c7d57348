// How a player first meets a large download: never on the way to the first game, but before the rankings, whose rows
// and portraits come from the server.
#include "app/views/UIManager.h"
#include "backend/ConfigManager.h"
#include "backend/content/BundleManager.h"
#include "engine/ScriptedPlayer.h"
#include "protocol/config.h"
#include "tests/support/game/GameTest.h"
#include "ui/screens/Navigation.h"
#include "ui/screens/rankings/UILeaderboardController.h"

namespace Quarrow::Vexa {
namespace {

using Names = std::vector<std::string>;

class FirstDownload : public Testing::GameTest {
protected:
    static constexpr const char *home = "UIGameSelectionView", *rankings = "UILeaderboardView",
                                *question = "UIDLCConsentPopupView";

    /// Every download counts as a large one.
    void SetUp() override {
        server.ChangeConfig([](Config::Data& data) { data.androidDownloadSettings->ongoingThresholdBytes = 0; });
    }

    // Plays on for a second without expecting a certain view, because the question may come up
    // over the home screen in place of the rankings. The caller checks which of them it got.
    void OpenRankings() {
        App().UIManager()->ShowScreen<UILeaderboardController>(ViewModelID::UILeaderboardView);
        Play(1);
    }
    // The failing assertion for the row leaves only this helper, not the test that called it. It
    // has to come before the portrait's check, which goes through the row.
    void ExpectRankings() {
        const Ref<SceneObject> view = PlayUntilShown(rankings);
        Play(1);
        const Ref<SceneObject> row = view->Find("Players")->GetComponent<TableRect>()->ItemAt({0, 0});
        ASSERT_TRUE(row);
        EXPECT_TRUE(row->Find("Avatar")->GetComponent<Image>()->Sprite());
    }
    // The scripted player acts each time the condition is looked at, and the comma passes on only
    // whether the game is over.
    void PlayASoloGame() {
        Engine::DravixEngine& engine = StartSolo();
        Engine::ScriptedPlayer player(engine);
        player.givesUp = true;
        PlayUntil([&] { return player.Act(), engine.IsGameOver(); });
        PlayUntilShown("UIMarathonBlockoutPopupView");
        Press("Done");
        PlayUntilShown(home);
    }
};

TEST_F(FirstDownload, ComesAfterTheFirstGameAndIsAskedForOnce) {
    server.AddPlayer("Sol", 900);
    Start();
    Press("Remind me");
    PlayUntilShown("UIAskForNameScreenView");
    keyboard.Type("Mirabel");
    keyboard.Press(Key::Enter);
    PlayUntilShown(home);
    PlayASoloGame();

    OpenRankings();
    ASSERT_EQ(Views(), (Names{home, question}));
    // The expected size comes from the configuration's entry for the bundle, in the wording of the
    // consent itself, so the test holds whatever the bundle weighs.
    const std::string size =
        DownloadConsent::FormatSizeString(ConfigManager::Active().androidBundles.at("rankings").size);
    EXPECT_TRUE(std::ranges::any_of(Texts(), [&](const std::string& text) { return text.ends_with(size + "."); }));
    Press("Download");
    ExpectRankings();

    ShowHomeScreen();
    PlayUntilShown(home);
    // Nobody presses "Download" this time, so the rankings have to open by themselves.
    OpenRankings();
    ExpectRankings();
}

TEST_F(FirstDownload, CanBeRefusedAndIsOfferedAgain) {
    server.AddPlayer("Sol", 900);
    StartAtHome();
    OpenRankings();
    ASSERT_EQ(Views(), (Names{home, question}));
    Press("Not now");
    Play(1);
    // A refusal leaves the player at home, with neither the question nor the rankings open.
    EXPECT_EQ(Views(), Names{home});
    PlayASoloGame();

    // The refusal isn't kept as an answer: the same question returns, and agreeing now leads to
    // the rankings.
    OpenRankings();
    ASSERT_EQ(Views(), (Names{home, question}));
    Press("Download");
    ExpectRankings();
}

} // namespace
} // namespace Quarrow::Vexa
