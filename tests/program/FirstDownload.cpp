// How a player first meets a download: never on the way to the first game, but before a screen whose pictures have to
// come from the server. That screen stands in for the rankings.
#include "app/views/UIController.h"
#include "app/views/UIManager.h"
#include "app/views/loading/ViewAssets.h"
#include "backend/ConfigManager.h"
#include "backend/content/BundleManager.h"
#include "engine/driver/ScriptedPlayer.h"
#include "tests/support/game/GameTest.h"
#include "ui/screens/Navigation.h"
#include "ui/widgets/AsyncImage.h"

namespace Quarrow::Vexa {
namespace {

using Names = std::vector<std::string>;

const Names avatars{"owl", "robot", "rabbit", "frog", "penguin", "koala"};

class RankingsView : public UIView {
    void Initialize() override {}
};
const Registered<RankingsView> registeredRankingsView;

class Rankings : public UIController<RankingsView> {
    ViewAssets GetRequestedAssets() override {
        ViewAssets needed;
        for (const std::string& avatar : avatars)
            needed.Prefetches.push_back({Config::TemplateSymbolType::Sprite, "avatars/" + avatar});
        return needed;
    }
    void OnShowStart() override {
        const auto images = View()->Object().GetComponentsInChildren<AsyncImage>();
        for (std::size_t i = 0; i < avatars.size(); ++i)
            images[i]->Setup(ConfigManager::Active().assets.Find("avatars/" + avatars[i]));
    }
};

class FirstDownload : public Testing::GameTest {
protected:
    static constexpr const char *home = "UIGameSelectionView", *rankings = "RankingsView",
                                *question = "UIDLCConsentPopupView";

    FirstDownload() {
        std::string rows;
        for (std::size_t i = 0; i < avatars.size(); ++i)
            rows += R"(<Object template="kit/RankRow"> <Object name="Icon"> <AsyncImage/> </Object> </Object>)";
        resources.Write("UI/RankingsView.xml", R"(
            <Object name="RankingsView" template="UI/parts/ListScreen">
              <RankingsView/>
              <Object name="Title"> <Text>Rankings</Text> </Object>
              <Object name="Page">
                <Object name="Rows" anchors="fill" inset="16 62 16 0"> <VerticalLayoutGroup spacing="5"/>)"
                                                   + rows + "</Object></Object></Object>");
    }

    void OpenRankings() {
        App().UIManager()->ShowScreen<Rankings>(std::make_shared<UIModel>(rankings));
        Play(1);
    }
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
    Start();
    Press("Remind me");
    PlayUntilShown("UIAskForNameScreenView");
    keyboard.Type("Mirabel");
    keyboard.Press(Key::Enter);
    PlayUntilShown(home);
    PlayASoloGame();

    OpenRankings();
    ASSERT_EQ(Views(), (Names{home, question}));
    const std::string size =
        BundleManager::FormatSizeString(ConfigManager::Active().androidBundles.at("rankings").size);
    EXPECT_TRUE(std::ranges::any_of(Texts(), [&](const std::string& text) { return text.ends_with(size + "."); }));
    Press("Download");
    PlayUntilShown(rankings);
    for (const Ref<AsyncImage>& image : Scene::FindComponents<AsyncImage>())
        EXPECT_TRUE(image->Object().GetComponent<Image>()->Sprite());

    ShowHomeScreen();
    PlayUntilShown(home);
    OpenRankings();
    PlayUntilShown(rankings);
}

TEST_F(FirstDownload, CanBeRefusedAndIsOfferedAgain) {
    StartAtHome();
    OpenRankings();
    ASSERT_EQ(Views(), (Names{home, question}));
    Press("Not now");
    Play(1);
    EXPECT_EQ(Views(), Names{home});
    PlayASoloGame();

    OpenRankings();
    ASSERT_EQ(Views(), (Names{home, question}));
    Press("Download");
    PlayUntilShown(rankings);
}

} // namespace
} // namespace Quarrow::Vexa
