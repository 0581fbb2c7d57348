/*
 * Drives the location popups, the widget that names the player's city and the sending of
 * positions, with a scripted host in the place of the device. A test sets the host's permission
 * and service state, opens a popup through the LocationManager, answers it like a player and
 * checks which views remain. The callbacks given to the manager add words to the shared list of
 * reports, so order and number of the calls can be compared. Host state and reports last for a
 * whole test, so loops set the one anew and empty the other in each round.
 */
#include "app/location/LocationManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "backend/ConfigManager.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/device/Preferences.h"
#include "tests/ui/screens/ScreenTest.h"
#include "ui/widgets/LocationWidget.h"

namespace Quarrow::Vexa {
namespace {

using Service = LocationService::State;

class LocationPopupTest : public ScreenTest {
protected:
    static constexpr const char *home = "UIGameSelectionView", *question = "UIZentideLocationPopupView",
                                *confirmation = "UIGenericTwoButtonsPopupView",
                                *serviceIsOff = "UILocationServicesPopupView",
                                *isRefused = "UILocationPermissionsPopupView", *gpsError = "UIGenericPopupView";

    static LocationManager& Manager() { return *App().LocationManager(); }
    // The word is captured by value, because the callback runs long after this call has returned.
    Action Note(std::string word) {
        return [this, word] { reports.push_back(word); };
    }
    void AskBeforeTournament() {
        Manager().ShowZentLocationConfirmation(Note("finished"), Note("cancelled"));
        PlayUntilShown(question);
    }
    // Plays a visit to the system's settings. The values change while the app is paused, so it can
    // learn of them only by looking again on its return, for which the last half second gives it
    // time.
    void ComeBack(bool serviceOn, Permission permission) {
        Lifecycle::Report(Lifecycle::Change::FocusLost);
        Lifecycle::Report(Lifecycle::Change::Pause);
        Frames(30);
        host.status.location.enabledByUser = serviceOn;
        host.status.coarseLocation = permission;
        Lifecycle::Report(Lifecycle::Change::Resume);
        Lifecycle::Report(Lifecycle::Change::FocusGained);
        Play(0.5);
    }
    // Counts only what was recorded, so server.RecordRequests has to be called first.
    std::size_t PositionsSent() const { return server.Requests("authenticate/location").size(); }
};

/// Every way through the popups ends in one callback, and with all of them closed.
TEST_F(LocationPopupTest, BeforeATournamentEveryAnswerLeadsOnOnce) {
    // One way through the popups: the state of the device before the question, what the player
    // does, and the single callback that must follow.
    struct Case {
        const char* name;
        Permission permission;
        bool serviceOn;
        Action play;
        const char* outcome;
    };
    const Action share = [&] { Press("Share my city"); }, escape = [&] { keyboard.Press(Key::Escape); };
    // Builds an action that shares, waits for the popup that this leads to and then goes on with
    // the given step. The inner lambda copies what it needs, as it runs after shareAnd has
    // returned.
    const auto shareAnd = [&](const char* popup, Action then) -> Action {
        return [=, this] {
            share();
            PlayUntilShown(popup);
            then();
        };
    };
    // Refusing the system's dialog still counts as finished, whereas backing out of one of the
    // follow-up popups counts as cancelled. "Don't ask again" must stay last, because it stores a
    // preference that the loop expects to be unset at the start of each round.
    const Case cases[] = {
        {"grants", Permission::ShouldAsk, true, share, "finished"},
        {"refuses the system", Permission::ShouldAsk, true,
         [&] {
             host.permissionAnswer = Permission::Denied;
             share();
         },
         "finished"},
        {"has granted", Permission::Granted, true, share, "finished"},
        {"has granted, and uses the keys", Permission::Granted, true,
         [&] {
             // Nothing may be selected at first, hence the null check. Tab moves the selection on
             // until it reaches the button, and Enter then presses it without a pointer.
             while (!EventSystem::Selected() || EventSystem::Selected()->Object().Name() != "Accept")
                 keyboard.Press(Key::Tab);
             keyboard.Press(Key::Enter);
         },
         "finished"},
        {"grants, and switches the service on", Permission::ShouldAsk, false,
         shareAnd(serviceIsOff, [&] { ComeBack(true, Permission::Granted); }), "finished"},
        {"grants, and leaves the service off", Permission::ShouldAsk, false, shareAnd(serviceIsOff, escape),
         "cancelled"},
        {"had the service off", Permission::Granted, false,
         shareAnd(serviceIsOff, [&] { ComeBack(true, Permission::Granted); }), "finished"},
        {"had refused, and allows it", Permission::Denied, true,
         shareAnd(isRefused, [&] { ComeBack(true, Permission::Granted); }), "finished"},
        {"had refused, and stays with it", Permission::Denied, true, shareAnd(isRefused, escape), "cancelled"},
        {"declines", Permission::ShouldAsk, true, [&] { Press("Not now"); }, "cancelled"},
        {"goes back by key", Permission::ShouldAsk, true, escape, "cancelled"},
        {"wants no more questions", Permission::ShouldAsk, true, [&] { Press("Don't ask again"); }, "cancelled"},
    };
    StartAtHome();
    for (const auto& [name, permission, serviceOn, play, outcome] : cases) {
        SCOPED_TRACE(name);
        // Undoes the denial that one of the cases sets, which would otherwise carry over to those
        // after it.
        host.permissionAnswer = Permission::Granted;
        host.status.coarseLocation = permission;
        host.status.location.enabledByUser = serviceOn;
        AskBeforeTournament();
        EXPECT_EQ(Preferences::GetInt("LocationBannerDontShowAgain"), 0);
        play();
        PlayUntilOnly(home);
        // Taking the list out also empties it for the next case. Comparing all of it catches a
        // second callback as well as a wrong one.
        EXPECT_EQ(std::exchange(reports, {}), Words{outcome});
    }
    EXPECT_EQ(Preferences::GetInt("LocationBannerDontShowAgain"), 1);
}

TEST_F(LocationPopupTest, AnUnansweredRequestLeavesThePopupOpenAndIsMadeOnce) {
    StartAtHome();
    AskBeforeTournament();
    host.TakeCalls();
    // The host now keeps its answers until ReleaseAnswers, so the request is still open when the
    // button is pressed again.
    host.holdsAnswers = true;
    Press("Share my city");
    Press("Share my city");
    Play(1);
    // Two presses, but one request, as the first is still waiting for its answer.
    EXPECT_EQ(host.TakeCalls(), Words{"RequestPermission|CoarseLocation"});
    host.permissionAnswer = Permission::ShouldAsk; // the system's dialog was dismissed
    host.ReleaseAnswers();
    Play(1);
    // A dismissed dialog decides nothing: neither callback has run, and the popup still takes the
    // next press.
    EXPECT_EQ(reports, Words());

    Press("Share my city");
    Press("Not now");
    PlayUntilOnly(home);
    // The permission arrives after the player has already declined. The late answer must not add
    // "finished" to the "cancelled".
    host.permissionAnswer = Permission::Granted;
    host.ReleaseAnswers();
    Play(1);
    EXPECT_EQ(reports, Words{"cancelled"});
}

TEST_F(LocationPopupTest, TheQuestionStepsAsideForTheNextPopupOnly) {
    StartAtHome();
    host.status.location.enabledByUser = false;
    AskBeforeTournament();
    Press("Share my city");
    PlayUntilShown(serviceIsOff);
    // The question is hidden, not closed, while the next popup is open, and it returns once that
    // one is gone.
    EXPECT_FALSE(Has(Texts(), "Share my city"));
    Manager().CloseCurrentPopup();
    PlayUntil([&] { return Views() == Words{home, question}; });
    Press("Not now");
    PlayUntilOnly(home);
    // Asks once more to see that the hiding doesn't outlast the first question.
    AskBeforeTournament();
    EXPECT_TRUE(Has(Texts(), "Share my city"));
}

TEST_F(LocationPopupTest, AReturnWithNothingChangedLeavesThePopupsOpen) {
    StartAtHome();
    for (const auto& [permission, serviceOn, popup] :
         {std::tuple{Permission::Granted, false, serviceIsOff}, {Permission::Denied, true, isRefused}}) {
        host.status.coarseLocation = permission;
        host.status.location.enabledByUser = serviceOn;
        Manager().ShowImproveLocationPopup(Note("finished"), Note("cancelled"));
        PlayUntilShown(popup);
        // Returns with the very values it left with, so the cause of the popup still holds and
        // neither callback may run until Escape cancels it.
        ComeBack(serviceOn, permission);
        EXPECT_EQ(Views(), (Words{home, popup}));
        keyboard.Press(Key::Escape);
        PlayUntilOnly(home);
    }
    EXPECT_EQ(reports, (Words{"cancelled", "cancelled"}));
}

TEST_F(LocationPopupTest, OnlyAPhoneHasSettingsToOpen) {
    StartAtHome();
    host.status.coarseLocation = Permission::Granted;
    host.status.location.enabledByUser = false;
    for (const bool isPhone : {false, true}) {
        host.facts.isMobile = isPhone;
        Manager().ShowImproveLocationPopup({}, {});
        // The comma operator makes sure that the popup is shown before its texts are read.
        const Words texts = (PlayUntilShown(serviceIsOff), Texts());
        EXPECT_EQ(Has(texts, "Settings"), isPhone);
        EXPECT_TRUE(Has(texts, "Until then you play for Auckland."));
        host.TakeCalls();
        if (isPhone) {
            Press("Settings");
            EXPECT_EQ(host.TakeCalls(), Words{"OpenSettings|Location"});
        }
        // Without a button for the settings there is nothing to choose, so the button that closes
        // the popup is "OK" there and "Not now" on a phone.
        Press(isPhone ? "Not now" : "OK");
        PlayUntilOnly(home);
    }
}

TEST_F(LocationPopupTest, ThePlayersRegionSaysWhyAndLinksToItsRules) {
    server.ChangeConfig([](Config::Data& data) {
        // Leaves just the two regions below, so it is certain where the texts for an unknown
        // region come from.
        data.regions.clear();
        data.regions["here"] = Config::Region("", "https://a.example/rules", "", "Because.");
        data.regions["there"] = Config::Region("", "", "", "That's why.");
    });
    StartAtHome();
    // "there" has a reason but no rules to link to. "nowhere" isn't in the config, and its player
    // gets the reason and the link of "here".
    for (const auto& [region, reason, link] :
         {std::tuple{"there", "That's why.", ""}, {"nowhere", "Because.", "OpenUrl|https://a.example/rules"}}) {
        ProfileManager::Player()->zentideInfo->regionId = region;
        AskBeforeTournament();
        EXPECT_TRUE(Has(Texts(), reason));
        host.TakeCalls();
        const Ref<SceneObject> rules = UI().CurrentTopView()->Object().Find("Link");
        // Looks at the first character of the text, not at the pointer, which is never null here.
        // The link is hidden if the region has no address for it.
        EXPECT_EQ(rules->IsActive(), bool(*link));
        if (*link) {
            finger.Tap(rules);
            EXPECT_EQ(host.TakeCalls(), Words{link});
        }
        Press("Not now");
        PlayUntilOnly(home);
    }
    TakeErrors(); // the log names the missing region
}

TEST_F(LocationPopupTest, ClosingTheCurrentPopupSparesOneThatHasItsView) {
    StartAtHome();
    Manager().ShowImproveLocationPopup(Note("finished"), Note("cancelled"));
    PlayUntilShown(confirmation);
    // The manager's own popup is closed, and without a callback: the only report at the end comes
    // from the "Not now" further down.
    Manager().CloseCurrentPopup();
    PlayUntilOnly(home);

    Manager().ShowImproveLocationPopup(Note("finished"), Note("cancelled"));
    PlayUntilShown(confirmation);
    Press("Not now");
    PlayUntilOnly(home);
    // This popup belongs to someone else but uses the same view as the manager's, which is closed
    // by now. The manager must not take it for its own because of the view's name.
    UI().ShowPopup<UIBasicPopupController>(ViewModelID::UIGenericTwoButtonsPopupView)
        ->Setup("Another question", "", "Yes", "No", {}, {});
    PlayUntilShown(confirmation);
    Manager().CloseCurrentPopup();
    Play(1);
    EXPECT_TRUE(Has(Texts(), "Another question"));
    EXPECT_EQ(reports, Words{"cancelled"});
}

TEST_F(LocationPopupTest, EveryCallerHearsOnceAndOneErrorIsShown) {
    host.status.coarseLocation = Permission::Granted;
    StartAtHome();
    // With the permission granted, the start already fetches a position. Waiting for its end keeps
    // its "idle" out of the reports below.
    PlayUntil([] { return !Manager().IsGettingLocation(); });
    Manager().OnGettingLocation.Add([&](bool busy) { reports.push_back(busy ? "busy" : "idle"); });
    // The callback copies the caller's name and the follow-up, since it may run long after ask has
    // returned.
    const auto ask = [&](std::string caller, Action then = {}) {
        Manager().GetLocationInfo(
            [=, this](bool success, const auto&) {
                reports.push_back(caller + (success ? " yes" : " no"));
                if (then)
                    then();
            },
            /*showGpsErrorPopup*/ true);
    };
    host.locationOnStart = Service::Initializing;
    // The second request is made from inside the first one's callback, while the manager is still
    // telling its callers of the failure.
    ask("first", [&] { ask("again"); });
    Play(0.5);
    ask("second");
    host.status.location.state = Service::Failed;
    Play(1);
    // "second" joined the running fetch and hears of the same failure, but "again" is not answered
    // by it. No "idle" comes in between, so listeners see one busy spell.
    EXPECT_EQ(reports, (Words{"busy", "first no", "second no"}));
    // The fetch for "again" has started the service anew, in the state Initializing, so it needs a
    // failure of its own.
    host.status.location.state = Service::Failed;
    Play(1);
    EXPECT_EQ(reports, (Words{"busy", "first no", "second no", "idle", "again no"}));
    PlayUntilShown(gpsError);
    // All three failed requests asked for the error popup, yet only one is open.
    EXPECT_EQ(Views(), (Words{home, gpsError}));
    Press("OK");
    PlayUntilOnly(home);

    host.locationOnStart = Service::Running;
    ask("third");
    // No time has passed since the request: a service that runs at once answers within the call.
    EXPECT_EQ(reports.back(), "third yes");
    Play(1);
    EXPECT_EQ(Views(), Words{home});
    TakeErrors(); // the log tells of the failed fetches
}

TEST_F(LocationPopupTest, TheSettingsNameTheCityUntilThePlayerSharesTheirOwn) {
    StartAtHome();
    server.RecordRequests();
    finger.Tap(UI().CurrentScreenView()->Object().Find("Settings"));
    const Ref<SceneObject> screen = PlayUntilShown("UISettingsView");
    // A second widget outside the settings, wired to its parts by their names. Both must follow
    // the same changes, though only one belongs to the screen.
    const Ref<SceneObject> elsewhere = Make(R"(
        <Object name="Panel">
          <LocationWidget wrongLocationObject="#Place" locationPlayingFromText="#Place" locationWidgetButton="#Place"
                          locationLoading="#Busy"/>
          <Object name="Place"> <Text>In {0}</Text> <Button/> </Object> <Object name="Busy"/>
        </Object>)");
    elsewhere->GetComponent<LocationWidget>()->SubscribeEvents();
    // Checks both widgets at once. City and waiting sign may both be hidden, but they are never
    // expected together.
    const auto expect = [&](bool city, bool busy) {
        for (const auto& [place, waiting] : {std::pair{screen->Find("City"), screen->Find("FindingCity")},
                                             {elsewhere->Find("Place"), elsewhere->Find("Busy")}}) {
            EXPECT_EQ(place->IsActive(), city) << place->Path();
            EXPECT_EQ(waiting->IsActive(), busy) << waiting->Path();
        }
    };
    expect(true, false);
    EXPECT_TRUE(Has(Texts(), "Not in Auckland?"));

    Press("Not in Auckland?");
    PlayUntilShown(confirmation);
    host.permissionAnswer = Permission::Granted;
    // Holds the service in its start, so the waiting sign can be seen before the position arrives.
    host.locationOnStart = Service::Initializing;
    host.status.location.latitude = 52.4;
    host.status.location.longitude = 13.3;
    Press("Share");
    PlayUntilOnly("UISettingsView");
    expect(false, true);
    host.status.location.state = Service::Running;
    PlayUntil([] { return ProfileManager::Player()->location->city == "Berlin"; });
    // The city now comes from the player's own position, so the hint that it may be wrong has no
    // more use.
    expect(false, false);
    EXPECT_EQ(PositionsSent(), 1u);
    // The text is kept up to date even while the object that carries it is hidden.
    EXPECT_EQ(elsewhere->Find("Place")->GetComponent<Text>()->Content(), "In Berlin");
}

TEST_F(LocationPopupTest, AWidgetMayFollowChangesBeforeItIsFirstShown) {
    StartAtHome();
    const Ref<SceneObject> hidden = Make(R"(
        <Object active="false"> <Object name="Place"> <Text>In {0}</Text> <Button/> </Object> <Object name="Busy"/>
          <LocationWidget wrongLocationObject="#Place" locationPlayingFromText="#Place" locationWidgetButton="#Place"
                          locationLoading="#Busy"/>
        </Object>)");
    // The object has never been active, so the widget can't count on any set-up that waits for its
    // first showing. It must find its text and fill in the city all the same.
    hidden->GetComponent<LocationWidget>()->SubscribeEvents();
    EXPECT_EQ(hidden->Find("Place")->GetComponent<Text>()->Content(), "In Auckland");
}

TEST_F(LocationPopupTest, TheHintFollowsItsThreeSwitches) {
    StartAtHome();
    // Builds a new widget for each combination, because the switches are given in its markup. The
    // result is read without a frame in between, so the widget has to decide as soon as it is
    // made.
    const auto isShown = [&](bool never, bool notIfAuthorized, bool notIfGps) {
        const auto word = [](bool value) { return std::string(value ? "true" : "false"); };
        const Ref<SceneObject> panel = Make(
            R"(<Object> <Object name="Place"> <Text/> <Button/> </Object> <Object name="Busy"/>
                 <LocationWidget wrongLocationObject="#Place" locationPlayingFromText="#Place" locationLoading="#Busy"
                                 locationWidgetButton="#Place" neverShowWrongLocation=")"
            + word(never) + "\" hideWrongLocationIfAuthorized=\"" + word(notIfAuthorized)
            + "\" hideWrongLocationIfLocationIsGPS=\"" + word(notIfGps) + "\"/> </Object>");
        const bool shown = panel->Find("Place")->IsActive();
        panel->Destroy();
        return shown;
    };
    for (const bool isAllowed : {false, true})
        for (const bool isGps : {false, true}) {
            SCOPED_TRACE(std::string(isAllowed ? "allowed" : "not allowed") + (isGps ? ", GPS" : ", IP"));
            // Permission and kind of location are set before a widget is built, as each widget is
            // asked only once.
            host.status.coarseLocation = isAllowed ? Permission::Granted : Permission::Denied;
            ProfileManager::Player()->location->locationType =
                isGps ? Profile::LocationType::GPS : Profile::LocationType::IP;
            // Either switch is enough to hide the hint. If the permission is given but the
            // location comes from the IP address, the first two lines expect it hidden and the
            // third expects it shown.
            EXPECT_EQ(isShown(false, true, true), !isAllowed && !isGps);
            EXPECT_EQ(isShown(false, true, false), !isAllowed);
            EXPECT_EQ(isShown(false, false, true), !isGps);
            EXPECT_TRUE(isShown(false, false, false));
            // The first switch hides the hint in all four situations, even with the other two off.
            EXPECT_FALSE(isShown(true, false, false));
        }
}

TEST(LocationAtTheStart, ThePositionIsSentOnlyIfThePlayerHasAllowedIt) {
    for (const Permission permission : {Permission::ShouldAsk, Permission::Granted}) {
        // The position is sent during the start, so each permission needs a game of its own.
        Testing::ScriptedGame game;
        game.host.status.coarseLocation = permission;
        // Recording has to begin before the start, or the request would be missed.
        game.server.RecordRequests();
        game.StartAtHome();
        game.Play(1);
        EXPECT_EQ(game.server.Requests("authenticate/location").size(), permission == Permission::Granted ? 1u : 0u);
    }
}

} // namespace
} // namespace Quarrow::Vexa
