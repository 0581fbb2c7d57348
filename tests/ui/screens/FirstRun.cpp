/*
 * Follows a new player from loading through onboarding, reminders and the name to the home screen.
 * The fixture sets what new players are like on the server, starts the game and then listens to
 * the reports. Host facts and new players have to be set before the start, since they decide which
 * way the game takes. The simulated host answers alerts and permissions, and the result is read
 * from the views, the reports and the server's copy of the player.
 */
#include "app/notifications/NotificationsManager.h"
#include "runtime/canvas/CanvasGroup.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/screens/first-run/UILoadingController.h"
#include "ui/screens/first-run/UITurnOnNotificationsPopupController.h"

namespace Quarrow::Vexa {
namespace {

class FirstRunTest : public ScreenTest {
protected:
    // Reminders start switched off, so a later true must come from the answer given in a test. A
    // player with a name and reminders on would go straight home and skip onboarding.
    FirstRunTest() {
        server.EditNewPlayers(
            [](Profile::Player& player) { player.playerPreferences->enabledZTNotifications = false; });
    }

    // Listening begins once onboarding is shown, and earlier host calls are thrown away. What the
    // tests compare is therefore what happened from here on.
    void StartAtOnboarding() {
        Start();
        onboarding = PlayUntilShown("UIOnboardingScreenView", 0);
        ListenToAnalytics();
        host.TakeCalls();
    }
    void Close() { finger.Tap(onboarding->Find("Close")); }
    // Reads the server's player rather than the game's, so a choice that was never sent does not
    // count.
    bool ServerSendsReminders() const { return server.Player().playerPreferences->enabledZTNotifications; }

    // Set by StartAtOnboarding, and needed by Close.
    Ref<SceneObject> onboarding;
};

TEST_F(FirstRunTest, ANewPlayerGoesFromLoadingThroughOnboardingAndTheNameToHome) {
    Launch();
    PlayUntilShown("UILoadingView");
    PlayUntilOnly("UIOnboardingScreenView");
    ListenToAnalytics();

    Press("Remind me");
    PlayUntilOnly("UIAskForNameScreenView");
    EXPECT_TRUE(ServerSendsReminders());

    // The count serves as a yes or no: 0 while the hint is absent.
    const auto explainsLetters = [this] {
        return std::ranges::count(Texts(), "Use Latin letters, digits and - _ . '");
    };
    keyboard.Type("François Groß");
    EXPECT_FALSE(explainsLetters());
    // The Cyrillic letter brings up the hint and is not taken into the name. The space at the end
    // is gone too, as the name compared below shows, while ç and ß are accepted as Latin.
    keyboard.Type("Ж ");
    EXPECT_TRUE(explainsLetters());
    keyboard.Press(Key::Enter);
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_EQ(Texts().front(), "François Groß");
    EXPECT_EQ(server.Player().basicInfo->name, "François Groß");
    EXPECT_EQ(reports, (Words{"onboarding yes", "name François Groß"}));
}

TEST_F(FirstRunTest, TheLoadingScreenIsOpaqueFromItsFirstFrameUntilTheFirstScreenIs) {
    const auto isOpaque = [](const Ref<UIView>& view) { return CanvasGroup::StateOf(view->Object()).alpha == 1; };
    Launch();
    // The second argument is the time limit: the first view must be there within two frames.
    PlayUntil([&] { return !Views().empty(); }, 2 * frameTime);
    // The check sits inside the condition so that it is repeated throughout the wait. In each of
    // these moments some view must be fully opaque, or what lies behind would shine through the
    // change of screens.
    PlayUntil([&] {
        EXPECT_TRUE(std::ranges::any_of(UI().Object().GetComponentsInChildren<UIView>(), isOpaque));
        return Views() == Words{"UIOnboardingScreenView"};
    });
}

// A name and reminders that are already on leave nothing to ask, so loading leads directly to
// home.
TEST_F(FirstRunTest, TheValleyStandsStillWhileLoadingGivesWayToHome) {
    server.EditNewPlayers([](Profile::Player& player) {
        player.playerPreferences->enabledZTNotifications = true;
        player.basicInfo->name = "Noa";
    });
    Resize({160, 346});
    // The red of one pixel within the sun, halfway across the 160 pixels. The position fits this
    // screen size, so the two have to be changed together.
    const auto sun = [&] { return Screenshot().At(80, 214).r; };
    Launch();
    PlayUntil([] { return App().ManagersLoaded(); });
    PlayUntil(
        [&] {
            // Measured again and again during the change. If the sun moved away or were dimmed by
            // a fade, the red would fall below 0.95. The whole change must be over within a
            // second.
            EXPECT_GT(sun(), 0.95f);
            return Views() == Words{"UIGameSelectionView"};
        },
        1);
}

TEST_F(FirstRunTest, TheLoadingControllerTellsTheEndOfItsAnimation) {
    StartAtOnboarding();
    const auto loading =
        UI().ShowPopup<UILoadingController>(std::make_shared<UIModel>(ViewModelID::UILoadingView), true);
    // The view exists before it is shown. In this gap the animation has not begun and the text is
    // still transparent.
    PlayUntil([&] { return bool(loading->View()); });
    EXPECT_FALSE(loading->IsPlayingAnimation());
    EXPECT_EQ(loading->View()->Object().GetComponentInChildren<Text>()->color.a, 0);
    PlayUntilShown("UILoadingView");
    EXPECT_TRUE(loading->IsPlayingAnimation());
}

// The host is not mobile here, so closing brings no second question. With a name already known,
// the screen that asks for it is skipped as well.
TEST_F(FirstRunTest, OnADesktopClosingMovesOnAtOnceAndANamedPlayerGoesHome) {
    server.EditNewPlayers([](Profile::Player& player) {
        player.playerPreferences->enabledZTNotifications = false;
        player.basicInfo->name = "Noa";
    });
    StartAtOnboarding();
    Close();
    PlayUntilOnly("UIGameSelectionView");
    EXPECT_FALSE(ServerSendsReminders());
    EXPECT_EQ(reports, Words{"onboarding close"});
}

// One answer to the alert and what must follow from it. The name becomes part of the test's name,
// so it has to consist of letters, digits or underscores.
struct AlertCase {
    const char* name;
    int button;
    const char* leadsTo;
    bool reminders;
    std::vector<std::string> reports;
};

class OnboardingAlertTest : public FirstRunTest, public testing::WithParamInterface<AlertCase> {};

TEST_P(OnboardingAlertTest, APhoneAsksOnceMore) {
    host.facts.isMobile = true;
    StartAtOnboarding();
    host.alertButton = GetParam().button;
    // The answer is held back so that the time while the alert is open can be looked at:
    // onboarding must still be the one view. The answer itself has to be chosen before Close.
    host.holdsAnswers = true;
    Close();
    Play(0.2);
    // The last two parts are the buttons in the order of their numbers: 0 is "Decide later" and 1
    // is "Remind me".
    EXPECT_TRUE(
        Has(host.TakeCalls(),
            "ShowAlert|Play without reminders?|We only write when a cup is about to open.|Decide later|Remind me"));
    EXPECT_EQ(Views(), Words{"UIOnboardingScreenView"});

    host.ReleaseAnswers();
    Play(1);
    EXPECT_EQ(Views(), Words{GetParam().leadsTo});
    EXPECT_EQ(ServerSendsReminders(), GetParam().reminders);
    EXPECT_EQ(reports, GetParam().reports);
}

INSTANTIATE_TEST_SUITE_P(
    Answers, OnboardingAlertTest,
    testing::Values(AlertCase{"Later", 0, "UIAskForNameScreenView", false, {"onboarding close", "alert later"}},
                    AlertCase{"Yes", 1, "UIAskForNameScreenView", true, {"onboarding close", "alert yes"}},
                    AlertCase{"Dismissed", Alert::dismissed, "UIOnboardingScreenView", false, {"onboarding close"}}),
    [](const auto& info) { return info.param.name; });

TEST_F(FirstRunTest, WhereTheSystemForbidsNotificationsTheWayLeadsThroughItsSettings) {
    host.facts.isMobile = true;
    host.status.notifications = Permission::Denied;
    StartAtOnboarding();
    Press("Remind me");
    EXPECT_FALSE(PlayUntilShown("UITurnOnNotificationsPopupView")->Find("Valley")->ActiveSelf());
    // A system that forbids notifications cannot be overruled from here, so the popup offers the
    // way to the settings instead.
    EXPECT_FALSE(Has(Texts(), "Turn on"));

    Press("Settings");
    Play(0.5);
    EXPECT_TRUE(Has(host.TakeCalls(), "OpenSettings|Notifications"));
    EXPECT_EQ(Views(), (Words{"UIOnboardingScreenView", "UITurnOnNotificationsPopupView"}));

    // The first return ends the popup. The second comes right after it and must not be reported
    // again, so "popup return" appears once below.
    LeaveAndReturn();
    LeaveAndReturn();
    PlayUntilOnly("UIAskForNameScreenView");
    EXPECT_EQ(reports, (Words{"onboarding yes", "popup settings", "popup return"}));
}

TEST_F(FirstRunTest, ThePopupTurnsRemindersOnOnlyWhenThePlayerAndTheSystemAgree) {
    host.facts.isMobile = true;
    StartAtOnboarding();
    // Each run starts with reminders off and the given permission, and ends when the popup has
    // closed. The value returned is therefore due to this one answer.
    const auto remindsAfter = [&](Permission system, const Action& answer) {
        App().NotificationsManager()->EnableZTNotifications(false);
        host.status.notifications = system;
        // This return happens before the popup is open, so it is not taken for an answer and
        // leaves no report.
        LeaveAndReturn();
        // The popup hands itself to this callback when it is done, and the callback closes it.
        UI().ShowPopup<UITurnOnNotificationsPopupController>(ViewModelID::UITurnOnNotificationsPopupView)
            ->Setup([](Ref<UITurnOnNotificationsPopupController> popup) { UI().ClosePopup(popup); });
        PlayUntilShown("UITurnOnNotificationsPopupView");
        answer();
        PlayUntilOnly("UIOnboardingScreenView");
        return ServerSendsReminders();
    };

    EXPECT_FALSE(remindsAfter(Permission::Denied, [&] { LeaveAndReturn(); }));
    EXPECT_FALSE(remindsAfter(Permission::Granted, [&] {
        LeaveAndReturn();
        keyboard.Press(Key::Escape);
    })) << "to leave the game is no answer";
    // The permission is granted while the player is away, as happens in the system's settings, so
    // the return counts as agreement.
    EXPECT_TRUE(remindsAfter(Permission::Denied, [&] {
        host.status.notifications = Permission::Granted;
        LeaveAndReturn();
    }));
    EXPECT_FALSE(remindsAfter(Permission::Granted, [&] { Press("Not now"); }));
    EXPECT_TRUE(remindsAfter(Permission::Granted, [&] { Press("Turn on"); }));
    // One report for each of the five runs. In the second run the return leaves none, and what
    // counts is the Escape after it.
    EXPECT_EQ(reports, (Words{"popup return", "popup close", "popup return", "popup close", "popup enable"}));
}

} // namespace
} // namespace Quarrow::Vexa
