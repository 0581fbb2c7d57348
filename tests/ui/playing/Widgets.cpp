/*
 * Checks the small widgets shown during play by building them from markup, driving them directly
 * and comparing the text they leave in their labels. PlayingLabelsTest needs no game: Show creates
 * the objects, Play and Frame move time on, and Label reads the result. In the markup "#" refers
 * to the object itself and "#A" to an object of that name. The leaderboard and the emoticon are
 * tested in a started game, because they use the player's profile and loaded pictures.
 */
#include "app/profile/ProfileManager.h"
#include "game/debug/DebugComponents.h"
#include "realtime/RealTimePlayer.h"
#include "runtime/core/Time.h"
#include "tests/runtime/controls/ControlsTest.h"
#include "tests/support/game/GameTest.h"
#include "ui/playing/BattleLeaderboard.h"
#include "ui/playing/CountDownController.h"
#include "ui/playing/EmoticonWidget.h"
#include "ui/playing/MinigameNotifier.h"
#include "ui/playing/ServerConnectionWidget.h"
#include "ui/playing/UICountdownView.h"

namespace Quarrow::Vexa {
namespace {

class PlayingLabelsTest : public Testing::ControlsTest {
protected:
    std::string Label(std::string_view name) const { return Get<Text>(name)->Content(); }
};

// The label rounds down, so 2.7 seconds read as 2. After 2.6 seconds 0.1 is left and nothing is
// noted. Another 1.5 seconds pass the end by 1.4, which leaves time for a second call to show up.
TEST_F(PlayingLabelsTest, ACountdownShowsWholeSecondsAndFinishesOnce) {
    Show(
        R"(<Object name="Start"> <Text/>
              <CountDownController coolDownText="#" cooldownLabelFormat="in {0}"/> </Object>)");
    // With scaled time at a standstill, the countdown can move on unscaled time alone, the clock
    // its end is given in.
    Time::SetScale(0);
    Get<CountDownController>("Start")->ShowCountDown(Time::UnscaledNow() + 2.7, [&] { Note("go"); });
    EXPECT_EQ(Label("Start"), "in 2");
    Play(2.6);
    EXPECT_EQ(Heard(), "");
    Play(1.5);
    EXPECT_EQ(Label("Start"), "in 0");
    EXPECT_EQ(Heard(), "go");
}

TEST_F(PlayingLabelsTest, AHiddenCountdownGoesOn) {
    Show(R"(<Object name="Start"> <Text/> <CountDownController coolDownText="#"/> </Object>)");
    // Time passes while the object is inactive, and the label is looked at after it has come back.
    const auto hide = [this](double seconds) {
        Find("Start")->SetActive(false);
        Play(seconds);
        Find("Start")->SetActive(true);
    };
    // Of 5.5 seconds, 3.5 are left after the first hiding, shown as 3. The second hiding ends at 6
    // seconds, so the end falls within it. The third gives a repeated call the chance to appear,
    // but "go" must be heard once.
    Get<CountDownController>("Start")->ShowCountDown(Time::UnscaledNow() + 5.5, [&] { Note("go"); });
    hide(2);
    EXPECT_EQ(Label("Start"), "3");
    hide(4);
    hide(1);
    EXPECT_EQ(Heard(), "go");
}

TEST_F(PlayingLabelsTest, TheFrameRateIsCountedAnewWhenItIsEnabled) {
    Show(
        R"(<Object name="Rate"> <Text/>
              <FrameRateCalculator label="#" updateInterval="2" displayFormat="0.0"/> </Object>)");
    EXPECT_EQ(Label("Rate"), "0.0");
    // 36 frames of 0.125 seconds make 4.5 seconds, more than two update intervals of 2 seconds.
    // One frame in 0.125 seconds is a rate of 8.
    for (int frame = 0; frame < 36; ++frame)
        Frame(0.125);
    EXPECT_EQ(Label("Rate"), "8.0");
    // No frame runs between these two calls, so it is the enabling itself that has to put the
    // label back to 0.0.
    Find("Rate")->SetActive(false);
    Find("Rate")->SetActive(true);
    EXPECT_EQ(Label("Rate"), "0.0");
}

TEST_F(PlayingLabelsTest, LabelsFillTheirFormats) {
    Show(R"(<Object name="Wait"> <Text/> <UICountdownView waitingLabel="#" cooldownLabelFormat="{0} s"/> </Object>
            <Object name="Link"> <Text/>
              <ServerConnectionWidget packetTimerLabel="#" packetTimerLabelFormat="{2}: {0} in {1:0.0} s, {3}/s"/>
            </Object>)");
    Get<UICountdownView>("Wait")->SetCooldownLabel(5);
    EXPECT_EQ(Label("Wait"), "5 s");
    // The format takes its values by number, not by their place in the text: {0} is 12, {1:0.0}
    // turns 3 into 3.0, {2} is the name and {3} is 4. The call goes through Instance, which must
    // therefore be the widget made by this markup.
    ServerConnectionWidget::Instance().SetPacketMetricsLabel(12, 3, "Ping", 4);
    EXPECT_EQ(Label("Link"), "Ping: 12 in 3.0 s, 4/s");
}

// The banner starts inactive, so ShowNotification also has to bring it to life. In the second call
// nullopt keeps the old line while an empty string clears it: "x", the kept "b" and nothing make
// "xb".
TEST_F(PlayingLabelsTest, ABannerKeepsTheLinesThatAreNotGivenAndStartsAnew) {
    Show(R"(<Object name="Banner" active="false">
              <MinigameNotifier animation="#" label1="#A" label2="#B" label3="#C"/>
              <AnimationPlayer clip="animations/notice"/>
              <Object name="A"> <Text/> </Object> <Object name="B"> <Text/> </Object>
              <Object name="C"> <Text/> </Object>
            </Object>)");
    Get<MinigameNotifier>("Banner")->ShowNotification("a", "b", "c");
    Play(1);
    Get<MinigameNotifier>("Banner")->ShowNotification("x", std::nullopt, "");
    Play(1);
    EXPECT_EQ(Label("A") + Label("B") + Label("C"), "xb");
    EXPECT_TRUE(Get<AnimationPlayer>("Banner")->IsPlaying());
}

// The container is the list itself, so its children are the buttons made from the template. Each
// carries the name of its vibration, and that name is what reaches the host.
TEST_F(PlayingLabelsTest, EachVibrationHasAButton) {
    Show(R"(<Object name="List" anchors="fill">
              <VerticalLayoutGroup/> <TestVibration buttonTemplate="kit/TileButton" container="#"/>
            </Object>)");
    EXPECT_EQ(Find("List")->ChildCount(), 4);
    EXPECT_EQ(Label("Android/Label"), "Android");
    finger.Tap(Find("MediumImpact"));
    EXPECT_EQ(host.TakeCalls(), std::vector<std::string>{"Vibrate|MediumImpact"});
}

using PlayingWidgetsTest = Testing::GameTest;

TEST_F(PlayingWidgetsTest, ABattleListsItsPlayersInOrderAndAnEmoticonIsClicked) {
    StartAtHome();
    // Each row has a Place and a Points of its own under the same names, so the references must be
    // resolved within the row.
    const auto row = [](const std::string& name) {
        return "<Object name='" + name + R"('> <VantorAvatarWidget/>
                  <BattleLeaderboardPosition placeLabel="#Place" scoreLabel="#Points" avatarWidget="#"
                                             scoreLabelFormat="{0:N0}"/>
                  <Object name="Place"> <Text/> </Object> <Object name="Points"> <Text/> </Object>
                </Object>)";
    };
    const Ref<SceneObject> root = Make(R"(<Object>
        <BattleLeaderboard playerPosition="#Own" positions="#A, #B" leaderboardObject="#List" vantorObject="#Last"/>
        <Object name="Emoticon"> <Image/> <EmoticonWidget emoticonImage="#"/> </Object>
        <Object name="Last"/> <Object name="List">)"
                                       + row("Own") + row("A") + row("B") + "</Object> </Object>");
    const Ref<BattleLeaderboard> board = root->GetComponent<BattleLeaderboard>();
    // Ranks count from 1 and scores fall from 3000 by 1000, so a fourth player has 0. The result
    // lists the labels in the order of the objects, each place with the name of its row in front.
    // Rows that the board has hidden add nothing.
    const auto show = [&](const std::vector<std::string>& ids) {
        std::vector<Protocol::RealTime::RealTimePlayer> players(ids.size());
        for (std::size_t i = 0; i < ids.size(); ++i) {
            players[i].playerID = ids[i];
            players[i].rank = int(i) + 1;
            players[i].score = 3000 - 1000 * int(i);
        }
        board->ShowLeaderboard(players);
        std::string shown;
        for (const Ref<Text>& text : root->GetComponentsInChildren<Text>())
            shown +=
                (text->Object().Name() == "Place" ? text->Object().Parent()->Name() + ":" : "") + text->Content() + " ";
        return shown;
    };
    board->Setup();
    EXPECT_FALSE(root->Find("Last")->IsActive());
    const std::string own = ProfileManager::Player()->basicInfo->gamerId;
    // The rows were made in the order Own, A, B. To read A, Own, B, the board has to move the
    // player's own row between the others.
    EXPECT_EQ(show({"x", own, "y"}), "A:1 3,000 Own:2 2,000 B:3 1,000 ");
    // Two rows exist for other players, so the third, z, is left out, while the player's own row
    // still shows rank 4.
    EXPECT_EQ(show({"x", "y", "z", own}), "A:1 3,000 B:2 2,000 Own:4 0 ");
    // The player is not in this list, so the own row disappears along with the unused B.
    EXPECT_EQ(show({"y"}), "A:1 3,000 ");

    const Ref<EmoticonWidget> widget = root->GetComponentInChildren<EmoticonWidget>();
    Config::Emoticon heart;
    heart.path = "emoticons/heart";
    widget->ShowEmoticon(heart, false);
    EXPECT_EQ(root->GetComponentInChildren<Image>()->Sprite(), Resources::Load<Sprite>("emoticons/heart"));
    std::string clicked;
    // The handler is given the widget that was clicked and can ask it for its emoticon.
    widget->OnClickWidget.Add([&](EmoticonWidget& which) { clicked = which.Emoticon().path; });
    PointerEvent click;
    widget->OnPointerClick(click);
    EXPECT_EQ(clicked, "emoticons/heart");
}

} // namespace
} // namespace Quarrow::Vexa
