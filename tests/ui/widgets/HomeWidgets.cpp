/*
 * Checks the small widgets of the home screen: tabs, ranking rows, portraits, and the subscribe
 * and share buttons. The first tests need just a stage. Those on HomeWidgetTest start the whole
 * app against a test server, because their widgets use the player's profile, the cup's schedule or
 * the device's share sheet. The helpers at the top read a widget's state back as text, so that one
 * comparison covers pictures, labels and visible parts.
 */
#include "app/profile/ProfileManager.h"
#include "protocol/protocol_common.h"
#include "protocol/protocol_leaderboard.h"
#include "protocol/protocol_realtime.h"
#include "runtime/core/Time.h"
#include "tests/ui/screens/ScreenTest.h"
#include "tournament/ZentideManager.h"
#include "ui/widgets/ShareButtonWidget.h"
#include "ui/widgets/UIMiniLeaderboardItem.h"
#include "ui/widgets/UISubscribeButton.h"
#include "ui/widgets/UITab.h"
#include "ui/widgets/VantorAvatarWidget.h"

namespace Quarrow::Vexa {
namespace {

using namespace std::chrono_literals;

// The named child must exist and carry a Text, since neither result is checked before use.
std::string TextIn(const SceneObject& widget, std::string_view name) {
    return widget.Find(name)->GetComponent<Text>()->Content();
}

std::string SpriteOf(const Ref<SceneObject>& object) {
    return object->GetComponent<Image>()->Sprite()->Name();
}

/// The names of the children that are switched on.
std::string PartsShown(const SceneObject& widget) {
    // Looks at the direct children's own switches, not at whether a parent is off. Names come in
    // child order with a space between them.
    std::string names;
    for (const Ref<SceneObject>& child : widget.Children())
        if (child->ActiveSelf())
            names += (names.empty() ? "" : " ") + child->Name();
    return names;
}

using PlainWidgetTest = Testing::StageTest;

TEST_F(PlainWidgetTest, TabsTellOfEachChangeOnce) {
    // The template has to be written before the row is made, because the row's tabs refer to it by
    // name.
    resources.Write("Tab.xml", R"(
        <Object>
          <Image/> <Button/>
          <UITabButton button="#" colorSelected="sun" changeButtonSprite="true" spriteSelected="ui/plate-milk"
                       spriteNotSelected="ui/plate-tile" swipeText="true" textSelected="#On" textNotSelected="#Off"/>
          <Object name="On"> <Text/> </Object> <Object name="Off"> <Text/> </Object>
        </Object>)");
    const Ref<SceneObject> row = Make(R"(
        <Object>
          <Canvas/> <UITab tabButtons="#A, #B, #C" plate="#Plate"/>
          <Object name="A" template="Tab" at="-60 0" size="50"/>
          <Object name="B" template="Tab" size="50"/>
          <Object name="C" template="Tab" at="60 0" size="50"/>
          <Object name="Plate"> <SlidingPlate/> </Object>
        </Object>)");
    const Ref<UITab> tabs = row->GetComponent<UITab>();
    const Ref<SceneObject> b = row->Find("B"), c = row->Find("C");
    std::vector<int> heard;
    // A second Setup replaces the callback of the first, and choosing the initial tab must not
    // call either.
    tabs->Setup([&](int) { ADD_FAILURE() << "the callback that was replaced"; }, 0);
    tabs->Setup([&](int id) { heard.push_back(id); }, 1);
    Frame();
    EXPECT_EQ(tabs->CurrentTabIndex(), 1);
    EXPECT_EQ(PartsShown(*b) + PartsShown(*c), "OnOff");

    Testing::Finger finger(*this);
    // B is already current and the second tap on C changes nothing, so three taps give a single
    // call with 2.
    for (const Ref<SceneObject>& tab : {b, c, c})
        finger.Tap(tab);
    Play(0.3);
    EXPECT_EQ(heard, std::vector{2});
    EXPECT_EQ(PartsShown(*b) + PartsShown(*c), "OffOn");
    EXPECT_EQ(SpriteOf(b) + " " + SpriteOf(c), "ui/plate-tile ui/plate-milk");
    // No colour is set for unselected tabs, so B has the default one.
    EXPECT_EQ(b->GetComponent<Image>()->color, Color());
    EXPECT_EQ(c->GetComponent<Image>()->color, Parse<Color>("sun"));
    // The plate has had 0.3 seconds to slide below the selected tab.
    EXPECT_NEAR(row->Find("Plate")->RectInParent().Center().x, c->RectInParent().Center().x, 0.01);

    // There are three tabs, so 7 matches none: C loses its selected look, yet the call returns
    // true and the current index stays 2.
    EXPECT_TRUE(tabs->TrySetTabButtonActive(7));
    EXPECT_EQ(PartsShown(*c), "Off");
    EXPECT_EQ(tabs->CurrentTabIndex(), 2);

    // Just index 2 exists. Its text goes to both labels of C, while 3 and -1 are ignored and B's
    // label stays empty, which gives "22".
    for (const int index : {2, 3, -1})
        tabs->SetButtonText(index, std::to_string(index));
    EXPECT_EQ(TextIn(*c, "On") + TextIn(*c, "Off") + TextIn(*b, "On"), "22");
}

TEST_F(PlainWidgetTest, ASmallRankingRowColoursTheFirstThreePlaces) {
    const Ref<SceneObject> item = Make(R"(
        <Object template="widgets/UIMiniLeaderboardItem">
          <UIMiniLeaderboardItem avatar="" rankFormat="#{0}" commonRankColor="foam"/>
        </Object>)");
    UIMiniLeaderboardItem::Row row;
    row.player.emplace().name = "Sol";
    // The score is larger than 32 bits can hold, so it also checks that the row keeps it whole.
    row.score = 5'001'234'567;
    // One row is set up again and again, so place 4 must also clear the colour left by place 3.
    // Place 0 is treated as a common rank.
    for (const auto& [place, color] : {std::pair{1, "sun"}, {2, "milk"}, {3, "#F0A877"}, {4, "foam"}, {0, "foam"}}) {
        item->GetComponent<UIMiniLeaderboardItem>()->Setup(row, place);
        EXPECT_EQ(TextIn(*item, "Rank"), "#" + std::to_string(place));
        EXPECT_EQ(item->Find("Rank")->GetComponent<Text>()->color, Parse<Color>(color)) << place;
    }
    EXPECT_EQ(TextIn(*item, "Gamer") + " " + TextIn(*item, "Points"), "Sol 5,001,234,567");
}

class HomeWidgetTest : public ScreenTest {
protected:
    Ref<SceneObject> MakeInFront(std::string_view xml) { return Make(xml, UI().Object()); }

    /// What a tap on the button hands to the device.
    Words Shared(const Ref<ShareButtonWidget>& widget) {
        Frame();
        // Drops the calls made before the tap, so the result holds just what the tap caused.
        host.TakeCalls();
        finger.Tap(widget);
        Frames(3);
        return host.TakeCalls();
    }
};

TEST_F(HomeWidgetTest, APortraitShowsEveryKindOfPlayer) {
    StartAtHome();
    // Info and City each serve as label and container, so hiding a container leaves its text
    // readable through TextIn.
    const Ref<SceneObject> seat = MakeInFront(R"(
        <Object size="40">
          <Image/>
          <VantorAvatarWidget avatarImage="#" usernameLabel="#Info" locationLabel="#City" locationContainer="#City"
                              locationImage="#Pin" infoContainer="#Info" youContainer="#You" emptyContainer="#Empty"/>
          <Object name="Info"> <Text/> </Object> <Object name="City"> <Text/> </Object>
          <Object name="Pin"> <Image/> </Object> <Object name="You"/> <Object name="Empty"/>
        </Object>)");
    const Ref<VantorAvatarWidget> widget = seat->GetComponent<VantorAvatarWidget>();
    // The picture, the name, the city and the visible parts, in this order.
    const auto shown = [&] {
        return Words{SpriteOf(seat), TextIn(*seat, "Info"), TextIn(*seat, "City"), PartsShown(*seat)};
    };

    widget->Hide();
    // Hide switches off the info, you and empty parts but leaves the location parts as they were.
    EXPECT_EQ(PartsShown(*seat), "City Pin");
    widget->ShowPlayerAvatar(Protocol::Common::LobbySocialInfo("A name that is far too long", "Perth", "owl"), false);
    // The name is cut to 16 characters. The false flag hides the city's container, though its text
    // is still set.
    EXPECT_EQ(shown(), (Words{"avatars/owl", "A name that is f", "Perth", "Pin"}));
    widget->ShowPlayerAvatar(Profile::SocialBasicInfo("id", "Sol", {}, "dodo", "Lima"), true);
    // The id dodo ends up as the fox portrait, and so does the empty player further down.
    EXPECT_EQ(shown(), (Words{"avatars/fox", "Sol", "Lima", "City Pin"}));
    EXPECT_EQ(widget->Avatar()->avatarID, "fox");
    widget->ShowPlayerAvatar(Profile::Player(), false);
    EXPECT_EQ(shown(), (Words{"avatars/fox", "", "", "Pin"}));
    Config::Avatar cat;
    cat.avatarID = "cat";
    widget->ShowAvatar(cat, false);
    EXPECT_EQ(shown(), (Words{"avatars/cat", "", "", ""}));
    // The caller filled in just the id, and the widget's avatar has the path as well.
    EXPECT_EQ(widget->Avatar()->path, "avatars/cat");

    Protocol::RealTime::RealTimePlayer player;
    player.name = "Kim";
    player.avatarID = "frog";
    widget->ShowEmpty();
    EXPECT_EQ(PartsShown(*seat), "Empty");
    widget->ShowPlayer(player);
    EXPECT_EQ(shown(), (Words{"avatars/frog", "Kim", "", "Info"}));
    // With the id of the signed-in player the widget also shows its You part. This needs the
    // profile that StartAtHome loads.
    player.playerID = ProfileManager::Player()->basicInfo->gamerId;
    widget->ShowPlayer(player);
    EXPECT_EQ(PartsShown(*seat), "Info You");
    EXPECT_EQ(widget->RealTimePlayer()->name, "Kim");
    widget->ShowEmpty();
    EXPECT_FALSE(widget->HasPlayer());

    int clicks = 0;
    // Counts a click only if the handler receives this very widget.
    widget->OnAvatarClick.Add([&](AvatarWidget& clicked) { clicks += &clicked == widget.Get(); });
    finger.Tap(seat);
    EXPECT_EQ(clicks, 1);

    // A widget without labels, images or containers must accept players too, so every part is
    // optional.
    const auto bare = MakeInFront("<Object> <VantorAvatarWidget/> </Object>")->GetComponent<VantorAvatarWidget>();
    EXPECT_NO_THROW(bare->ShowPlayer(player));
    EXPECT_NO_THROW(bare->ShowPlayerAvatar(*ProfileManager::Player(), true));
}

TEST_F(HomeWidgetTest, TheSubscribeButtonFlipsThePreferenceOncePerPress) {
    // The edit applies to new players, so it must come before Start creates one.
    server.EditNewPlayers([](Profile::Player& player) {
        player.basicInfo->name = "Tess";
        player.playerPreferences->enabledZTNotifications = player.playerPreferences->enabledNotifications = true;
    });
    Start();
    constexpr std::string_view xml = R"(
        <Object size="40">
          <Image/> <Button/>
          <UISubscribeButton spriteOn="icons/check" spriteOff="icons/bell" colorOff="jade" title="#Title"
                             titleOn="#On" titleOff="#Off"/>
          <Object name="Title"> <Text/> </Object>
          <Object name="On"> <Text>Subscribed</Text> </Object> <Object name="Off"> <Text>Subscribe</Text> </Object>
        </Object>)";
    // One button is never initialized and shows the off title, while the other takes the
    // subscribed state from the preferences.
    const Ref<SceneObject> untold = MakeInFront(xml), button = MakeInFront(xml);
    button->GetComponent<UISubscribeButton>()->Initialize(*ProfileManager::Player()->playerPreferences);
    Frame();
    EXPECT_EQ(TextIn(*untold, "Title"), "Subscribe");
    EXPECT_EQ(TextIn(*button, "Title") + " " + SpriteOf(button), "Subscribed icons/check");
    EXPECT_EQ(button->Find("Title")->GetComponent<Text>()->color, Parse<Color>("jade"));

    // Switching the button off and on must not make it listen twice. Two listeners would flip the
    // preference twice in one tap and leave it as it was.
    button->SetActive(false);
    button->SetActive(true);
    finger.Tap(button);
    Play(0.5);
    EXPECT_EQ(TextIn(*button, "Title") + " " + SpriteOf(button), "Subscribe icons/bell");
    EXPECT_FALSE(server.Player().playerPreferences->enabledNotifications);
}

TEST_F(HomeWidgetTest, TheShareButtonSharesTheTextOfItsPlace) {
    const Instant monday = clock.Utc();
    const auto setServerTime = [&](Ticks time) {
        // The offset is the wanted time less the present one, so the server's time becomes monday
        // + time however long the test has run. The event is then updated to take in the new time.
        Time::SetServerOffset(monday + time - clock.Utc());
        App().ZentideManager()->UpdateZentideEvent(true);
    };
    deployment.withoutServer = "Leave the friend's server.";
    StartAtHome();
    ListenToAnalytics();
    const Ref<SceneObject> button =
        MakeInFront(R"(<Object size="40"> <Image/> <Button/> <ShareButtonWidget shareButton="#"/> </Object>)");
    const Ref<ShareButtonWidget> widget = button->GetComponent<ShareButtonWidget>();
    // Before it is told its place, the button shares nothing.
    EXPECT_EQ(Shared(widget), Words());

    // The quick cup's game starts at 9:45, and the button goes off ten seconds before.
    setServerTime(9min + 34s);
    widget->InitWidgetOnLobby();
    EXPECT_EQ(Shared(widget),
              Words{"Share|Join the cup|I'm in the Vexa cup, with $2,500 in play money to win. Join me!|Share with|"
                    + server.Origin() + "/cup"});
    // The limit itself, 9:45 less ten seconds, already counts as off.
    setServerTime(9min + 35s);
    EXPECT_EQ(Shared(widget), Words());

    Profile::InboxMessage message;
    message.inboxMessageId = "m1";
    message.prizeDisplay = "$40";
    // The server time is still 9:35, so this also shows that the lobby's limit does not hold for a
    // prize message.
    widget->InitWidgetOnWinnerInbox(message);
    EXPECT_EQ(Shared(widget),
              Words{"Share|I won!|I won $40 in play money in a Vexa cup!|Share with|" + server.Origin() + "/cup"});
    // Four taps leave two reports, since those that shared nothing are not counted. The lobby has
    // no message id, so its report ends after the space.
    EXPECT_EQ(reports, (Words{"share Lobby ", "share Inbox m1"}));

    // The device's answer is held back until the button is gone. The late answer must then do no
    // harm to the destroyed widget.
    host.holdsAnswers = true;
    finger.Tap(widget);
    button->Destroy();
    Frame();
    host.ReleaseAnswers();
    Frames(3);
}

} // namespace
} // namespace Quarrow::Vexa
