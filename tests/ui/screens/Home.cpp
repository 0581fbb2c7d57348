#include "app/media/AudioManager.h"
#include "backend/ConfigManager.h"
#include "runtime/canvas/Image.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/core/Screen.h"
#include "runtime/format/Format.h"
#include "runtime/text/Text.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/screens/UIHowToPlayController.h"
#include "ui/screens/UIStartupScreenController.h"

namespace Quarrow::Vexa {
namespace {

class HomeTest : public ScreenTest {
protected:
    Ref<SceneObject> OpenRules() {
        UI().ShowScreen<UIHowToPlayController>(ViewModelID::UIHowToPlayView);
        PlayUntilOnly("UIHowToPlayView");
        return UI().CurrentScreenView()->Object();
    }
};

TEST_F(HomeTest, ItShowsThePlayerAsWrittenClearOfTheNotchAndPlaysItsMusic) {
    Resize({480, 1038}, {.top = 90});
    server.EditNewPlayers([](Profile::Player& player) {
        player.basicInfo->name = "<b>Tess</b><br>and so on";
        player.playerPreferences->enabledZTNotifications = true;
        player.playerPreferences->selectedAvatar = "owl";
    });
    Start();
    const Ref<SceneObject> home = PlayUntilShown("UIGameSelectionView", 0);
    EXPECT_EQ(Texts(), Words{"<b>Tess</b><br>a"});
    EXPECT_EQ(home->GetComponentInChildren<Text>()->CharacterCount(), 16);
    EXPECT_EQ(home->Find("Avatar")->GetComponent<Image>()->Sprite()->Name(), "avatars/owl");
    EXPECT_LT(ScreenRect(*home->Find("Player")).Max().y, Screen::SafeArea().Max().y);
    EXPECT_TRUE(Has(TakeSounds(), App().Audio()->Constants().bgmHomeScreen));
}

TEST_F(HomeTest, OnlyAPauseOnTheHomeScreenResetsTheServerTime) {
    StartAtHome();
    App().OnResetServerTime.Add([&] { reports.push_back("reset"); });
    const Ref<SceneObject> rules = OpenRules();
    LeaveAndReturn();
    Play(0.5);
    EXPECT_EQ(reports, Words());

    server.RecordRequests();
    finger.Tap(rules->Find("Back"));
    PlayUntilOnly("UIGameSelectionView");
    Play(1);
    EXPECT_EQ(server.Requests("player/poll").size(), 1u) << "coming home polls at once";
    LeaveAndReturn();
    Play(0.5);
    EXPECT_EQ(reports, Words{"reset"});
}

TEST_F(HomeTest, TheRulesOpenWhereTheyWereLeft) {
    StartAtHome();
    const Ref<SceneObject> rules = OpenRules();
    const Ref<ScrollView> scroll = rules->GetComponentInChildren<ScrollView>();
    EXPECT_NEAR(scroll->NormalizedPosition(Vertical), 1, 1e-3);
    finger.Drag({240, 300}, {0, 400});
    const float left = scroll->NormalizedPosition(Vertical);
    ASSERT_LT(left, 0.9f);
    finger.Tap(rules->Find("Back"));
    PlayUntilOnly("UIGameSelectionView");

    scroll->content->SetAnchoredPosition({});
    OpenRules();
    EXPECT_NEAR(scroll->NormalizedPosition(Vertical), left, 0.01);
}

TEST_F(HomeTest, TheRulesNameTheConfiguredPoints) {
    StartAtHome();
    Words shown;
    for (const Ref<Text>& text : OpenRules()->GetComponentsInChildren<Text>())
        if (text->Object().Name() == "Value")
            shown.push_back(text->Content());

    const Config::Data& data = ConfigManager::Active();
    const auto& scores = data.scoreDatas.at(data.dravixDatas.at(data.settings->defaultDravixDataSolo).scoreDataID);
    Words configured;
    for (int rows = 1; rows <= 4; ++rows)
        configured.push_back(Format("{0:N0}", scores.NoTSpinLineScores.at(rows)));
    for (int rows = 1; rows <= 3; ++rows)
        configured.push_back(Format("{0:N0}", scores.TSpinLineScores.at(rows)));
    configured.push_back(Format("from {0:N0}", scores.allClearBonuses.at(1)));
    EXPECT_EQ(shown, configured);
}

TEST_F(HomeTest, TheTitleScreenLeadsHome) {
    StartAtHome();
    UI().ShowScreen<UIStartupScreenController>(std::make_shared<UIModel>("UIStartupScreenView"));
    PlayUntilOnly("UIStartupScreenView");
    Press("Start");
    EXPECT_NO_THROW(PlayUntilOnly("UIGameSelectionView"));
}

} // namespace
} // namespace Quarrow::Vexa
