/*
 * Plays a scripted game with taps, drags and keys and checks what the settings screen and the
 * rules screen behind it do. A switch is judged in three places: the toggle on the screen, the
 * client's own profile and the player held by the server, which learns of a change when the player
 * leaves the screen or the app. The fixture's helpers act on whichever view is current, so a test
 * has to wait for a screen to arrive before it looks up parts. Faults, permissions and
 * configuration are set before the step that is meant to meet them.
 */
#include "app/media/AudioManager.h"
#include "app/profile/ProfileManager.h"
#include "backend/AppInfo.h"
#include "backend/ConfigManager.h"
#include "backend/content/BundleManager.h"
#include "engine/DravixEngine.h"
#include "protocol/PlayerPreferences.h"
#include "runtime/canvas/ScreenSpace.h"
#include "runtime/controls/EventSystem.h"
#include "runtime/controls/Slider.h"
#include "runtime/controls/Toggle.h"
#include "runtime/format/Format.h"
#include "runtime/text/Text.h"
#include "tests/support/game/RecordingModule.h"
#include "tests/ui/screens/ScreenTest.h"

#include <set>

namespace Quarrow::Vexa {
namespace {

// Both the request that Updates() counts and the one that the late-answer test holds back.
constexpr const char* preferencesPath = "player/preferences/change";

class SettingsTest : public ScreenTest {
protected:
    using Preferences = Profile::PlayerPreferences;

    // Has to be called from the home screen, since the button is looked up in the current view.
    // The wait makes later calls of Part() search the settings and not the screen being left.
    Ref<SceneObject> OpenSettings() {
        finger.Tap(Part("Settings"));
        PlayUntilOnly("UISettingsView");
        return UI().CurrentScreenView()->Object();
    }
    // The extra half second gives the request sent on leaving time to arrive, so callers can count
    // updates straight after this returns.
    void GoHome() {
        finger.Tap(Part("Back"));
        PlayUntilOnly("UIGameSelectionView");
        Play(0.5);
    }
    Ref<SceneObject> OpenRules() {
        Press("How to play");
        PlayUntilOnly("UIHowToPlayView");
        return UI().CurrentScreenView()->Object();
    }
    /// Scrolls to the end first if the part is below the screen.
    void Tap(std::string_view part) {
        // The first pass goes to the top wherever the last tap left the list, so the measurement
        // that follows starts from a known position. If the part's lower edge is then at -120,
        // say, the second pass scrolls to the end; at 40 the list stays at the top.
        const Ref<ScrollView> list = UI().CurrentScreenView()->Object().GetComponentInChildren<ScrollView>();
        for (const float end : {1.0f, 0.0f})
            if (end == 1 || ScreenRect(*Part(part)).min.y < 0)
                list->SetNormalizedPosition(Vertical, end);
        finger.Tap(Part(part));
    }

    // Looks in the view that is current at the moment of the call, so a result from before a
    // change of screen belongs to the old view.
    static Ref<SceneObject> Part(std::string_view path) { return UI().CurrentScreenView()->Object().Find(path); }
    static bool IsOn(std::string_view row) { return Part(row)->GetComponentInChildren<Toggle>()->IsOn(); }
    // The client's copy, which can be ahead of server.Player() until the changes are sent.
    static const Preferences& Own() { return *ProfileManager::Player()->playerPreferences; }
    std::size_t Updates() const { return server.Requests(preferencesPath).size(); }
};

TEST_F(SettingsTest, EachSwitchActsAtOnceAndIsSentWhenThePlayerLeaves) {
    struct Case {
        const char* row;
        // A pointer to the member lets one loop read the same field from the client's copy and
        // from the server's.
        bool Preferences::* field;
        const char* level; // of the mixer, if the switch silences one
    };
    // "Reminders" stands here twice because its one switch sets two fields, and a pass checks one
    // of them.
    const Case cases[] = {{"Music", &Preferences::enabledMusic, "musicVolume"},
                          {"Sounds", &Preferences::enabledSound, "soundsVolume"},
                          {"Vibration", &Preferences::enabledHaptics, nullptr},
                          {"Reminders", &Preferences::enabledNotifications, nullptr},
                          {"Reminders", &Preferences::enabledZTNotifications, nullptr}};
    StartAtHome();
    for (const auto& [row, field, level] : cases)
        for (const bool on : {false, true}) {
            SCOPED_TRACE(std::string(row) + (on ? " on" : " off"));
            OpenSettings();
            // Off comes before on, so a row starts switched on and is left that way. The second
            // "Reminders" row depends on this, as it uses the switch that the first has just put
            // back.
            EXPECT_EQ(IsOn(row), !on);
            // Starts the count after the screen has opened, so that the single update below can
            // come only from this visit.
            server.RecordRequests();
            Tap(std::string(row) + "/Switch");
            EXPECT_EQ(Own().*field, on);
            if (level)
                EXPECT_EQ(AudioMixer::Level(level) > AudioMixer::off, on);
            // Half a second without a request shows that the change waits for the player to leave,
            // though the profile and the mixer already have it.
            Play(0.5);
            EXPECT_EQ(Updates(), 0u);
            GoHome();
            EXPECT_EQ(Updates(), 1u);
            EXPECT_EQ((*server.Player().playerPreferences).*field, on);
        }
}

TEST_F(SettingsTest, APauseSendsTheChangesAndOpeningTheScreenChangesNothing) {
    server.EditNewPlayers([](Profile::Player& player) {
        player.basicInfo->name = "Tess";
        // Mixed values, so a control that showed a default instead of the stored preference would
        // be noticed.
        player.playerPreferences = Preferences(false, false, true, false, "Base", 5, true, "owl");
    });
    Start();
    // A copy, because Own() returns a reference to the live object and comparing that with itself
    // would prove nothing.
    const Preferences before = Own();
    auto& analytics = Testing::RecordingModule::AddTo(*App().Analytics());
    for (const char* visit : {"first", "second"}) {
        SCOPED_TRACE(visit);
        // Empties the host's list, so a vibration found after opening must come from the opening
        // itself: setting a toggle to its stored value must not act like a tap.
        host.TakeCalls();
        server.RecordRequests();
        OpenSettings();
        EXPECT_FALSE(IsOn("Music") || IsOn("Sounds") || IsOn("Downloads"));
        EXPECT_TRUE(IsOn("Vibration") && IsOn("Reminders"));
        EXPECT_EQ(Part("Slider")->GetComponent<Slider>()->Value(), 5);
        EXPECT_FALSE(Part("Marketplace")->IsActive());
        EXPECT_EQ(Updates(), 0u);
        EXPECT_FALSE(Has(host.TakeCalls(), "Vibrate|LightImpact"));
        GoHome();
        EXPECT_EQ(Updates(), 1u) << "leaving always sends them";
        EXPECT_EQ(Own(), before);
    }
    for (const std::string& report : analytics.Take())
        EXPECT_EQ(report.find("Preferences"), std::string::npos) << report;

    OpenSettings();
    server.RecordRequests();
    // Off and on again: this gives the haptic feedback but leaves the preference as it was, so the
    // sound switch is the one lasting change.
    Tap("Vibration/Switch");
    Tap("Vibration/Switch");
    EXPECT_TRUE(Has(host.TakeCalls(), "Vibrate|LightImpact"));
    Tap("Sounds/Switch");
    // The app goes to the background with the settings still open, so it is the pause that sends
    // the update here, not the way home.
    LeaveAndReturn();
    Play(0.5);
    EXPECT_EQ(Updates(), 1u);
    EXPECT_TRUE(server.Player().playerPreferences->enabledSound);
}

TEST_F(SettingsTest, ALateAnswerUndoesNoChange) {
    StartAtHome();
    OpenSettings();
    Tap("Sounds/Switch");
    // Must be in place before the pause below, which sends the sound change whose answer is to be
    // held.
    server.Inject(Local::Fault::Stall(), {preferencesPath, 1});
    LeaveAndReturn();
    // Changed while the first answer is still held, so the server knows nothing of it yet. An
    // answer that replaced the whole profile would switch the music back on.
    Tap("Music/Switch");
    server.Release();
    PlayUntil([&] { return !server.Player().playerPreferences->enabledSound; });
    // Once the server has the sound change, another second lets its answer reach the client before
    // the music is checked.
    Play(1);
    EXPECT_FALSE(Own().enabledMusic);
    GoHome();
    EXPECT_FALSE(Own().enabledMusic);
    EXPECT_FALSE(server.Player().playerPreferences->enabledMusic);
}

// Uses no fixture because it needs several games one after another on the same device folder.
TEST(SettingsAfterARestart, AChangeHoldsThoughTheGameEndedAtOnce) {
    // Declared before the games, so it outlives them and carries the saved state from one to the
    // next.
    const Testing::TemporaryFolder device;
    // Besides returning the preference, checks that the mixer agrees with it and that the start
    // reported no errors.
    const auto musicIsOn = [](Testing::ScriptedGame& game) {
        EXPECT_EQ(AudioMixer::Level("musicVolume") > AudioMixer::off,
                  ProfileManager::Player()->playerPreferences->enabledMusic);
        EXPECT_EQ(game.TakeErrors(), std::vector<std::string>());
        return ProfileManager::Player()->playerPreferences->enabledMusic;
    };
    {
        Testing::ScriptedGame game({480, 1038}, device.Path());
        game.StartAtHome();
        game.finger.Tap(App().UIManager()->CurrentScreenView()->Object().Find("Settings"));
        game.PlayUntilShown("UISettingsView");
        game.finger.Tap(App().UIManager()->CurrentScreenView()->Object().Find("Music/Switch"));
        // A single frame after the request to quit leaves the change unsent, as the server's value
        // below confirms. What the next start knows must therefore come from the device folder.
        Lifecycle::RequestQuit();
        game.Frame();
        EXPECT_TRUE(game.server.Player().playerPreferences->enabledMusic);
    }
    // The second start has to restore the change and bring it to the server; the third shows that
    // it still holds after that.
    for (const char* start : {"second", "third"}) {
        SCOPED_TRACE(start);
        Testing::ScriptedGame game({480, 1038}, device.Path());
        game.Start();
        EXPECT_FALSE(musicIsOn(game));
        EXPECT_FALSE(game.server.Player().playerPreferences->enabledMusic);
    }
}

TEST_F(SettingsTest, RemindersThatTheSystemRefusesLeadToItsSettings) {
    host.facts.isMobile = true;
    host.status.notifications = Permission::Granted;
    StartAtHome();
    // The permission is withdrawn while the game is away, as a player would do it in the system's
    // settings.
    host.status.notifications = Permission::Denied;
    LeaveAndReturn();
    OpenSettings();
    Tap("Reminders/Switch");
    EXPECT_EQ(Views(), Words{"UISettingsView"}) << "switching them off asks nothing";
    Tap("Reminders/Switch");
    // Waits for the popup to be shown, not for it to be alone, since the settings stay open
    // beneath it.
    PlayUntilShown("UITurnOnNotificationsPopupView");
    host.TakeCalls();
    Press("Settings");
    EXPECT_TRUE(Has(host.TakeCalls(), "OpenSettings|Notifications"));
    host.status.notifications = Permission::Granted;
    LeaveAndReturn();
    // Coming back with the permission granted closes the popup, and the switch is on without
    // another tap.
    PlayUntilOnly("UISettingsView");
    EXPECT_TRUE(IsOn("Reminders"));
}

TEST_F(SettingsTest, SensitivityDecidesHowFarAPieceFollowsTheFinger) {
    StartAtHome();
    std::vector<int> columns;
    // The second round starts from the sensitivity that the first one left, so the order of the
    // two matters for the final value of 5.
    for (const auto& [button, presses] : {std::pair{"Less", 3}, {"More", 5}}) {
        OpenSettings();
        for (int press = 0; press < presses; ++press)
            Tap(button);
        GoHome();
        int moves = 0;
        // The listener holds a reference to a variable of this round, so the game has to be quit
        // before the round ends.
        StartSolo().Observables().OnMoveLeftTetromino.Add([&moves](auto&&...) { ++moves; });
        Play(0.2);
        // The same drag of 100 to the left in both rounds, so the number of moves differs through
        // the sensitivity alone.
        finger.Drag({300, 500}, {-100, 0}, 1);
        columns.push_back(moves);
        keyboard.Press(Key::Escape);
        PlayUntilShown("UIQuitGamePopupView");
        Press("Quit");
        PlayUntilOnly("UIGameSelectionView");
    }
    EXPECT_EQ(Own().touchSensitivity, 5);
    // Without this, a drag that moved nothing in the first round would still pass the comparison
    // below.
    EXPECT_GT(columns[0], 0);
    EXPECT_GT(columns[1], columns[0]);
}

TEST_F(SettingsTest, AutomaticDownloadsBeginAtOnceAndTheChoiceStaysOnTheDevice) {
    StartAtHome();
    ListenToAnalytics();
    OpenSettings();
    server.RecordRequests();
    Tap("Downloads/Switch");
    // Checked before leaving the screen: unlike the preferences, consent takes effect with the
    // tap, and the download follows while the settings are open.
    EXPECT_TRUE(BundleManager::Instance().Consent().AutomaticDownload());
    PlayUntil([&] { return !server.Requests("/bundles/android/rankings.bin").empty(); }, 3);
    GoHome();
    OpenSettings();
    EXPECT_TRUE(IsOn("Downloads"));
    Tap("Downloads/Switch");
    EXPECT_EQ(reports, (Words{"on UISettingsController", "off UISettingsController"}));
}

TEST_F(SettingsTest, TheLinksOpenTheConfiguredPages) {
    server.ChangeConfig([](Config::Data& data) {
        // The privacy address has braces that are no placeholder and must be opened unchanged. In
        // the help address {0} becomes the app version and {5} the player's id.
        data.legalSettings = Config::LegalSettings("https://a.example/terms", "https://a.example/{privacy}",
                                                   "https://a.example/help?app={0}&player={5}", "");
        data.regions["world"].faqHyperlink = "https://a.example/faq?app={0}";
    });
    StartAtHome();
    OpenSettings();
    EXPECT_FALSE(Part("Legal")->IsActive()) << "it has no address";
    const std::string id = ProfileManager::Player()->basicInfo->gamerId;
    const std::pair<const char*, std::string> links[] = {{"Faq", "faq?app=1.0.0"},
                                                         {"Support", "help?app=1.0.0&player=" + id},
                                                         {"Terms", "terms"},
                                                         {"Privacy", "{privacy}"}};
    for (const auto& [row, page] : links) {
        host.TakeCalls();
        Tap(row);
        EXPECT_EQ(host.TakeCalls(), Words{"OpenUrl|https://a.example/" + page});
    }
    // A region without configuration has no page for its questions, so the tap must open nothing.
    ProfileManager::Player()->zentideInfo->regionId = "nowhere";
    Tap("Faq");
    EXPECT_EQ(host.TakeCalls(), Words());

    const auto textOf = [](std::string_view part) { return Part(part)->GetComponent<Text>()->Content(); };
    EXPECT_EQ(textOf("PlayerId"), "Player ID: " + id);
    EXPECT_EQ(textOf("Version"),
              Format("Version: 1.0.0 - Production-{0}-{1}", AppInfo::BuildNumber(), ConfigManager::Version()));
}

TEST_F(SettingsTest, ADeviceThatCannotVibrateHasNoSwitchForIt) {
    // Set before the start, so the game never sees a device that can vibrate.
    host.facts.canVibrate = false;
    StartAtHome();
    OpenSettings();
    EXPECT_FALSE(Part("Vibration")->IsActive());
}

TEST_F(SettingsTest, TheTabKeyBringsEachControlOntoTheScreen) {
    StartAtHome();
    OpenSettings();
    std::set<std::string> reached;
    // Twenty presses for sixteen controls leave some to spare, so the selection also has to carry
    // on after the last new one. The half second lets the list scroll before the control is
    // measured.
    for (int press = 0; press < 20; ++press) {
        keyboard.Press(Key::Tab);
        Play(0.5);
        const SceneObject& control = EventSystem::Selected()->Object();
        reached.insert(control.Path());
        EXPECT_GE(ScreenRect(control).min.y, 0) << control.Path();
    }
    // Paths are counted once however often they are reached, so a selection that got stuck would
    // give a smaller number.
    EXPECT_EQ(reached.size(), 16u);
}

TEST_F(SettingsTest, TheRulesOpenWhereTheyWereLeft) {
    StartAtHome();
    OpenSettings();
    // Kept across both visits, because the closed view is moved by hand further down.
    const Ref<ScrollView> scroll = OpenRules()->GetComponentInChildren<ScrollView>();
    EXPECT_NEAR(scroll->NormalizedPosition(Vertical), 1, 1e-3);
    finger.Drag({240, 300}, {0, 400});
    const float left = scroll->NormalizedPosition(Vertical);
    // 1 is the top. If the drag had hardly scrolled, returning to the same place would say
    // nothing, so the test stops here.
    ASSERT_LT(left, 0.9f);
    finger.Tap(Part("Back"));
    PlayUntilOnly("UISettingsView");

    // Moves the content while the rules are closed. The position can then match only if opening
    // restores it, not because nobody touched it.
    scroll->content->SetAnchoredPosition({});
    OpenRules();
    EXPECT_NEAR(scroll->NormalizedPosition(Vertical), left, 0.01);
}

TEST_F(SettingsTest, TheRulesNameTheConfiguredPoints) {
    StartAtHome();
    OpenSettings();
    Words shown;
    for (const Ref<Text>& text : OpenRules()->GetComponentsInChildren<Text>())
        if (text->Object().Name() == "Value")
            shown.push_back(text->Content());

    const Config::Data& data = ConfigManager::Active();
    // Follows the default solo mode to its score table, so the expected numbers change along with
    // the configuration.
    const auto& scores = data.scoreDatas.at(data.dravixDatas.at(data.settings->defaultDravixDataSolo).scoreDataID);
    Words configured;
    // Eight values in the order of the screen: one to four rows without a T-spin, one to three
    // with one, then the bonus for clearing the board. N0 groups the digits, so 1200 reads
    // "1,200".
    for (int rows = 1; rows <= 4; ++rows)
        configured.push_back(Format("{0:N0}", scores.NoTSpinLineScores.at(rows)));
    for (int rows = 1; rows <= 3; ++rows)
        configured.push_back(Format("{0:N0}", scores.TSpinLineScores.at(rows)));
    configured.push_back(Format("from {0:N0}", scores.allClearBonuses.at(1)));
    EXPECT_EQ(shown, configured);
}

} // namespace
} // namespace Quarrow::Vexa
