/*
 * Puts the app at a chosen number of seconds before the lobby opens, a negative number meaning
 * after it, and compares the words and parts the home banner then shows. StartAt sets the first
 * moment and GoTo moves on from there; Shown() reads the banner, Views() tells whether a tap has
 * led away from home. Changes to the server's configuration come before the start, so that the app
 * begins with them. The last test does without the home screen's banner and hands phases and a cup
 * straight to single panels.
 */
#include "app/notifications/NotificationsManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "game/session/MinigameManager.h"
#include "tests/tournament/OneCupTest.h"
#include "tournament/banner/UIZentBanner.h"

namespace Quarrow::Vexa {
namespace {

using BannerTest = OneCupTest;

TEST_F(BannerTest, ItsLookFollowsTheTimeUntilTheLobbyOpensAndCloses) {
    constexpr double hour = 3600, day = 24 * hour;
    // The banner writes local time. With this hour added the opening reads 9:00 pm, while the test
    // of the next cup sets no offset and expects 8:00 pm.
    clock.SetUtcOffset(std::chrono::hours(1));
    StartAtHome();
    // The rows below stand two seconds to either side of this limit, so another setting would make
    // them meaningless.
    ASSERT_EQ(ConfigManager::Active().settings->zentideBannerWeekDaySeconds, 6 * day);
    // The pairs enclose each change of wording. At six days the date gives way to the weekday; at
    // 21 hours it becomes "Today", because 9:00 pm is 21 hours after midnight; at one hour the
    // countdown begins, 3600 - 2 being 59m 58s. Once open, the banner counts to 55 seconds after
    // the opening: 55 - 2 leaves 53.
    const std::tuple<double, std::string, std::string> looks[] = {
        {11 * day, "15 January 9:00 pm", "SEE DETAILS"},
        {6 * day + 2, "15 January 9:00 pm", "SEE DETAILS"},
        {6 * day - 2, "Next Friday, 9:00 pm", "SEE DETAILS"},
        {21 * hour + 2, "Next Friday, 9:00 pm", "SEE DETAILS"},
        {21 * hour - 2, "Today, 9:00 pm", "SEE DETAILS"},
        {hour + 2, "Today, 9:00 pm", "SEE DETAILS"},
        {hour - 2, "Lobby opens in 59m 58s", "SEE DETAILS"},
        {10, "Lobby opens in 00m 10s", "SEE DETAILS"},
        {-2, "Starting in 00m 53s", "JOIN LOBBY"},
        {-55, "Starting in 00m 00s", "JOIN LOBBY"},
    };
    for (const auto& [secondsBefore, time, button] : looks) {
        GoTo(secondsBefore);
        // The button's label comes last, which is why other tests read only Shown().back().
        EXPECT_EQ(Shown(), (Words{"Quick Cup", "$2,500", time, "Auckland", button})) << secondsBefore;
        const bool isOpen = secondsBefore < 0;
        EXPECT_EQ(Banner()->Find("Effects")->IsActive(), isOpen) << secondsBefore;
        EXPECT_EQ(Banner()->Find("Ground")->GetComponent<Image>()->Sprite()->Name(),
                  isOpen ? "ui/card-event-open" : "ui/card-event");
    }
}

TEST_F(BannerTest, WithoutALaterCupItGoesAndHomeStaysUsable) {
    StartAt(-50);
    EXPECT_EQ(Shown().back(), "JOIN LOBBY");
    // The place is noted while the banner is still there. Seven seconds later, at 57 after the
    // opening, it has gone, and the tap must hit nothing in its stead.
    const Testing::Spot spot(Banner());
    Play(7);
    EXPECT_EQ(Shown(), Words());
    finger.Tap(spot);
    GoTo(-200);
    EXPECT_EQ(Views(), Words{home});
    EXPECT_EQ(Shown(), Words());
    LeaveAndReturn();
    Press("Solo");
    PlayUntilShown("UIGameplayView");
}

TEST_F(BannerTest, AfterTheLobbyItOffersTheNextCup) {
    // With a repeat of seven days the cup of 15 January is followed by one on the 22nd, which the
    // banner takes up once 55 seconds have passed: 54 + 3 = 57.
    server.ChangeConfig([&](Config::Data& data) {
        data.events["quick-cup"].previewStartTime = Config::FromDateTime(opening - std::chrono::hours(24));
        data.events["quick-cup"].repeatSeconds = 7 * 86400;
    });
    StartAt(-54);
    Play(3);
    EXPECT_EQ(Shown(), (Words{"Quick Cup", "$2,500", "22 January 8:00 pm", "Auckland", "SEE DETAILS"}));
}

TEST_F(BannerTest, ItSwitchesTheRemindersOnAndOff) {
    StartAt(7200);
    // Read from the server's player, not the app's, so a press counts only when it has arrived
    // there.
    const auto reminders = [&] { return server.Player().playerPreferences->enabledZTNotifications; };
    const auto tap = [&](const char* panel, const char* button) {
        finger.Tap(Banner()->Find(panel)->Find(button));
        Play(0.5);
    };
    tap("Info", "Silence");
    EXPECT_FALSE(reminders());
    EXPECT_EQ(Shown().back(), "REMIND ME");
    tap("Offer", "Remind");
    EXPECT_TRUE(reminders());
    EXPECT_EQ(Shown().back(), "SEE DETAILS");
    EXPECT_EQ(Views(), Words{home}) << "neither opens the cup";

    // The system forbids them, so the player is asked to change that.
    host.status.notificationChannelEnabled = false;
    LeaveAndReturn();
    Play(1);
    // The player's own switch is still on from the press before; the forbidden channel alone
    // brings the offer back.
    EXPECT_EQ(Shown().back(), "REMIND ME");
    tap("Offer", "Remind");
    PlayUntilShown("UITurnOnNotificationsPopupView");
    keyboard.Press(Key::Escape);
    PlayUntilOnly(home);
    EXPECT_EQ(Shown().back(), "REMIND ME");

    GoTo(-2);
    EXPECT_EQ(Shown().back(), "JOIN LOBBY");
    tap("Offer", "Remind");
    EXPECT_NE(Views(), Words{home}) << "the press is the banner's by now";
}

TEST_F(BannerTest, ItOffersNoRemindersOfACupThatHasNone) {
    server.ChangeConfig([](Config::Data& data) { data.zentideNotifications.clear(); });
    StartAt(7200);
    // Switched off, reminders would normally be offered again. With none configured for the cup,
    // the button must keep to the details.
    App().NotificationsManager()->EnableZTNotifications(false);
    EXPECT_EQ(Shown().back(), "SEE DETAILS");
    EXPECT_FALSE(Banner()->Find("Info")->Find("Silence")->IsActive());
}

TEST_F(BannerTest, ItTellsWherePrizesCantBeWon) {
    StartAt(7200);
    // The second true shows that the note also goes away again.
    for (const bool eligible : {true, false, true}) {
        server.EditPlayer([&](Profile::Player& player) { player.zentideInfo->eligible = eligible; });
        ProfileManager::Instance().ApplyUpdate(server.Player());
        EXPECT_EQ(Has(Shown(), "No prizes here"), !eligible);
    }
}

/// The view of the home screen is used again, so a lock that outlived its screen would never go.
TEST_F(BannerTest, APauseLocksItUntilTheServerHasToldItsTime) {
    StartAt(7200);
    const auto isLocked = [] { return Banner()->Find("Lock")->IsActive(); };
    // In the second round the server's answer arrives while another screen is shown, and home must
    // still come back unlocked.
    for (const bool leavesHome : {false, true}) {

        // The poll's answer is held until Release, so the lock lasts as long as the checks need
        // it.
        server.Inject(Local::Fault::Stall(), {"player/poll", 1});
        LeaveAndReturn();
        EXPECT_TRUE(isLocked());
        finger.Tap(Banner());
        EXPECT_EQ(Views(), Words{home});
        if (leavesHome) {
            Press("Themes");
            PlayUntilOnly("UIThemeSelectionView");
        }
        server.Release();
        if (leavesHome) {
            Play(1);
            keyboard.Press(Key::Escape);
            PlayUntilOnly(home);
        }
        PlayUntil([&] { return !isLocked(); }, 5);
    }
    finger.Tap(Banner());
    Play(0.5);
    EXPECT_NE(Views(), Words{home});
}

TEST_F(BannerTest, APanelShowsTheRulesLinkAndDoesWithoutMostOfItsParts) {
    StartAt(7200);
    const Ref<SceneObject> panels = Make(R"(
        <Object>
          <Object name="Links"> <UIZentBannerInfo urlText="#Link" description="#About"/> </Object>
          <Object name="Link"> <Text/> </Object> <Object name="About"> <Text/> </Object>
          <Object name="Bare"> <UIZentBannerInfo/> </Object>
        </Object>)");
    std::optional<ZentEventInfo> cup = GetCurrentZentEventInfo();
    // Prepares the named panel in the order the calls need and returns the text of "Link",
    // whichever panel was meant. It reads cup by reference, so changes made between the calls
    // count.
    const auto show = [&](const char* name, BannerPhase phase) {
        const Ref<UIZentBannerInfo> panel = panels->Find(name)->GetComponent<UIZentBannerInfo>();
        panel->Initialize({}, {});
        panel->RefreshState(phase, cup);
        panel->ShowRegionBanned(true);
        return panels->Find("Link")->GetComponent<Text>()->Content();
    };
    cup->zentideEvent->rulesLink = "https://rules";
    EXPECT_EQ(show("Links", BannerPhase::PreviewDate), "<link=\"https://rules\">Rules</link>");
    EXPECT_EQ(panels->Find("About")->GetComponent<Text>()->Content(), "Three gates, every four minutes.");
    cup->zentideEvent->rulesLabel = "";
    EXPECT_EQ(show("Links", BannerPhase::PreviewToday), "<link=\"https://rules\">https://rules</link>");
    // Counts through the phases by number, so one placed after MainGameStarted would not be
    // visited.
    for (int phase = 0; phase <= int(BannerPhase::MainGameStarted); ++phase)
        EXPECT_NO_THROW(show("Bare", BannerPhase(phase)));
    // Without a cup the panel has to switch itself off rather than read the empty optional.
    cup.reset();
    show("Bare", BannerPhase::PreviewDate);
    EXPECT_FALSE(panels->Find("Bare")->ActiveSelf());
}

} // namespace
} // namespace Quarrow::Vexa
