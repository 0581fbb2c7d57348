/*
 * Checks the way from the launch to the first screen, and what later restarts, resets and resumes
 * do to the running application. The tests first set up what a start depends on, such as the
 * server's configuration, the new player's profile, the stored preferences and the device's
 * settings, and then launch the game and play on in scripted time. They judge the result mainly by
 * the names of the open views, the scene's root objects and the requests that reached the server.
 * Changes made after the start would come too late for the first screen, so the order of these
 * steps matters.
 */
#include "analytics/AnalyticsManager.h"
#include "app/core/VexaException.h"
#include "app/media/AudioManager.h"
#include "app/profile/ProfileManager.h"
#include "app/views/UIManager.h"
#include "app/views/popups/UIBasicPopupController.h"
#include "backend/ConfigManager.h"
#include "backend/ServerTimeManager.h"
#include "program/start/StartTrouble.h"
#include "program/start/VexaAppManager.h"
#include "protocol/profile.h"
#include "protocol/protocol_auth.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/device/Preferences.h"
#include "runtime/format/Format.h"
#include "server/Disk.h"
#include "tests/support/game/GameTest.h"
#include "ui/screens/settings/UIHowToPlayController.h"

namespace Quarrow::Vexa {
namespace {

using namespace std::chrono_literals;
using Names = std::vector<std::string>;
using Testing::ScriptedGame;

// The game notes here when it last prompted for notifications. The tests store a time under it
// beforehand, or read what the start has left.
constexpr const char* promptKey = "LastNotificationPopupTrigger";
constexpr const char *home = "UIGameSelectionView", *nameEntry = "UIAskForNameScreenView";
constexpr const char *onboarding = "UIOnboardingScreenView", *prompt = "UITurnOnNotificationsPopupView";

class StartTest : public Testing::GameTest {
protected:
    // No frame passes between the two reports. The half second afterwards gives time for what the
    // resume sets off.
    void PauseAndResume() {
        Lifecycle::Report(Lifecycle::Change::Pause);
        Lifecycle::Report(Lifecycle::Change::Resume);
        Play(0.5);
    }
};

// Keeps the scene's own order, which the tests compare as well, and leaves out the object that
// holds the singletons.
Names RootNames() {
    Names names;
    for (const Ref<SceneObject>& root : Scene::Roots())
        if (root->Name() != "- Singletons")
            names.push_back(root->Name());
    return names;
}

// The round-trip format, which ParseRoundTripDate reads back without loss, whatever the user's
// language.
std::string Written(Instant time) {
    return FormatDate(time, "O", Culture::Invariant());
}

TEST_F(StartTest, ShowsTheLoadingScreenForASecondAndMakesTheManagersInTheirOrder) {
    // Recording begins before the launch, so that even a request in the first frame would be
    // noticed.
    server.RecordRequests();
    Launch();
    // Just short of the second, so the loading screen still has to be alone, with only the first
    // six root objects made and nothing asked of the server.
    Play(0.95);
    EXPECT_EQ(Views(), Names{"UILoadingView"});
    EXPECT_EQ(RootNames(), (Names{"Main Camera", "VexaAppManager", "LowMemoryHandler", "ErrorManager",
                                  "VexaPoolManager", "UIManager"}));
    EXPECT_TRUE(server.Requests().empty());

    PlayUntil([] { return App().ManagersLoaded(); }, 0.5);
    // The same six come first, and the others follow in the order in which they are made. A
    // manager that moves to another place in the start also has to move here.
    EXPECT_EQ(RootNames(), (Names{"Main Camera",           "VexaAppManager",         "LowMemoryHandler",
                                  "ErrorManager",          "VexaPoolManager",        "UIManager",
                                  "SpriteDatabaseManager", "CoroutineManager",       "VideoManager",
                                  "WelkoManager",          "AnalyticsManager",       "AuthManager",
                                  "ThriftServer",          "ThriftServerConnection", "Framerate",
                                  "AudioManager",          "AnticheatManager",       "PlayerInputManager",
                                  "MinigameManager",       "ZentideManager",         "MultiplayerManager",
                                  "NotificationsManager",  "AvatarManager",          "PollingManager",
                                  "LocationManager"}));
}

TEST(StartTrouble, TellsWhatIsWrongWithTheServersFolder) {
    const Testing::TemporaryFolder fine;
    const std::tuple<std::filesystem::path, std::string, std::string> cases[] = {
        {"/proc/self/comm", "Your disk is full", "Delete"}, // The system's own files are on a disk without any room,
        {"/proc/sys/kernel/ostype", "Vexa can't save", "/proc/sys/kernel/ostype"}, // and nobody may write this one.
        {fine.Path() / "missing/server", "Vexa can't start", "Out of <lt>luck>"}};
    for (const auto& [folder, title, advice] : cases) {
        // All three cases get the same exception, so the differing titles come from the folder
        // alone. Where the folder explains nothing, the exception's own message is shown, with its
        // opening bracket escaped so that the text isn't taken for a tag.
        const StartTrouble trouble(folder, std::runtime_error("Out of <luck>"));
        EXPECT_EQ(trouble.title, title);
        EXPECT_NE(trouble.advice.find(advice), std::string::npos) << trouble.advice;
    }
    // The kind of exception decides here, although nothing is wrong with the folder. Its message
    // opens the advice, and a hint at how to use another data folder follows.
    const StartTrouble trouble(fine.Path(), Local::FolderInUse("Close that one."));
    EXPECT_EQ(trouble.title, "Vexa is already open");
    EXPECT_TRUE(trouble.advice.starts_with("Close that one. ")) << trouble.advice;
    EXPECT_NE(trouble.advice.find("XDG_DATA_HOME="), std::string::npos);
}

TEST_F(StartTest, ATemplateWithoutItsManagerIsAnError) {
    // The template now yields an object that has the right name but lacks the component. Making
    // the manager has to fail at once instead of handing out nothing.
    resources.Write("Managers/AudioManager.xml", R"(<Object name="AudioManager"/>)");
    EXPECT_THROW(AppManager::CreateManager<AudioManager>(), VexaException);
}

// One row of the rules: what the start finds, then the view it has to open and whether it has to
// note the time of the prompt anew.
struct FirstScreenCase {
    const char* what;
    bool isFresh, wantsReminders, systemAllows;
    const char* name;
    std::optional<std::chrono::minutes> sincePrompt; // none: never noted
    const char* view;
    bool notesTime;
};

class FirstScreen : public Testing::GameTest, public testing::WithParamInterface<FirstScreenCase> {};

TEST_P(FirstScreen, FollowsTheRules) {
    const FirstScreenCase& given = GetParam();
    // With a delay of 60 minutes, a prompt 59 minutes ago is too recent to repeat, and one 61
    // minutes ago is not.
    server.ChangeConfig([](Config::Data& data) { data.settings->showTurnOnNotificationModalDelayMinutes = 60; });
    server.EditNewPlayers([&](Profile::Player& player) {
        player.basicInfo->name = given.name;
        player.playerPreferences->enabledZTNotifications = given.wantsReminders;
    });
    host.status.notificationChannelEnabled = given.systemAllows;
    // A device that already has a token counts as known, one without as fresh.
    if (!given.isFresh)
        host.StoreDeviceToken("0f8fad5b-d9cb-469f-a165-70867728950e");
    // Taken before the start, so a time noted during it can't be earlier, while a stored one
    // always is. That tells the two apart below.
    const Instant began = clock.Utc();
    if (given.sincePrompt)
        Preferences::SetString(promptKey, Written(began - *given.sincePrompt));

    Start();
    EXPECT_EQ(Views(), Names{given.view});
    // An unreadable time would throw here, so each case also has to end with a valid one.
    EXPECT_EQ(ParseRoundTripDate(Preferences::GetString(promptKey)).value() >= began, given.notesTime);
}

// A fresh start passes over onboarding only if the player wants reminders and the system allows
// them. A known player who has no noted time isn't prompted yet, and the delay just begins. Once
// it has passed, the prompt comes up only if reminders are still off: "NoNeedToAsk" goes home and
// keeps the old time.
INSTANTIATE_TEST_SUITE_P(
    Start, FirstScreen,
    testing::Values(FirstScreenCase{"FreshWithReminders", true, true, true, " ", {}, nameEntry, true},
                    FirstScreenCase{"FreshAndUnwanted", true, false, true, " ", {}, onboarding, true},
                    FirstScreenCase{"FreshAndForbidden", true, true, false, "Tess", {}, onboarding, true},
                    FirstScreenCase{"KnownAndNeverAsked", false, false, true, "Tess", {}, home, true},
                    FirstScreenCase{"AskedLately", false, false, true, " ", 59min, nameEntry, false},
                    FirstScreenCase{"AskedLongAgo", false, false, true, "Tess", 61min, prompt, true},
                    FirstScreenCase{"NoNeedToAsk", false, true, true, "Tess", 61min, home, false},
                    FirstScreenCase{"AnEmptyNameIsAName", false, true, true, "", {}, home, true}),
    [](const auto& info) { return info.param.what; });

TEST_F(StartTest, ThePromptLeadsOnToTheNameAndNeverToOnboarding) {
    host.status.notificationChannelEnabled = false;
    // A year is far beyond the delay, so the prompt is due.
    Preferences::SetString(promptKey, Written(clock.Utc() - std::chrono::years(1)));
    Start();
    ASSERT_EQ(Views(), Names{prompt});
    EXPECT_TRUE(PlayUntilShown(prompt)->Find("Valley")->ActiveSelf());
    // The notifications are still off when the player comes back, and yet the prompt gives way to
    // the next step.
    PauseAndResume();
    Play(1);
    EXPECT_EQ(Views(), Names{nameEntry});
}

TEST_F(StartTest, GoesOnWithAnUnreadablePromptTimeAnUnknownThemeAndPartsOfTheProfileMissing) {
    Preferences::SetString(promptKey, "yesterday");
    // The reply holds the session and the player one after the other, so both are decoded and both
    // written back, in the same encoding. Leaving out the session would break the sign-in instead
    // of thinning out the profile.
    const auto thinOut = [](Local::Reply& reply) {
        Protocol::Auth::AuthResponse session;
        Profile::Player player;
        VEXA::Decode(VEXA::Encoding::Tiny, reply.body, {{session.Type, &session}, {player.Type, &player}});
        player.playerPreferences->selectedTheme = "Withdrawn";
        player.location.reset();
        player.zentideInfo.reset();
        reply.body = VEXA::Encode(VEXA::Encoding::Tiny, session, player);
    };
    server.Inject(Local::Fault::Change(thinOut), {"authenticate/auth"});
    Start();
    // Shows that the changed reply really reached the game.
    EXPECT_FALSE(ProfileManager::Player()->location);
    // The unreadable time has been replaced by a valid one, so the delay can count from there.
    EXPECT_TRUE(ParseRoundTripDate(Preferences::GetString(promptKey)));
}

// Both games use one device folder, which has to outlive them. The inner block ends the first
// before the second starts, as they share static managers such as the profile's. The ID is copied
// out because it is needed after the first game has gone.
TEST(NextStart, RemembersThePlayer) {
    const Testing::TemporaryFolder device;
    std::string gamerId;
    {
        ScriptedGame first({480, 1038}, device.Path());
        first.StartAtHome("Tess");
        gamerId = ProfileManager::Player()->basicInfo->gamerId;
    }
    ScriptedGame second({480, 1038}, device.Path());
    // Start() is used here instead of StartAtHome(), so the game has to find its own way home,
    // without onboarding or asking for the name again.
    second.Start();
    EXPECT_EQ(second.Views(), Names{home});
    EXPECT_EQ(ProfileManager::Player()->basicInfo->gamerId, gamerId);
    EXPECT_EQ(second.TakeErrors(), Names());
}

TEST_F(StartTest, ARestartSwapsTheApplicationInOneStepAndKeepsTheServices) {
    StartAtHome();
    // These references turn false when their objects are destroyed, which is how the test sees
    // below that the old application is gone. The configuration is held by its address, so loading
    // it anew into another object would show.
    const Ref<AppManager> oldApp = AppManager::Instance();
    const Ref<UIManager> oldCanvas = App().UIManager();
    const Config::Data* config = ConfigManager::Data();
    const Ref<ProfileManager> profile = ProfileManager::Instance();
    const Names roots = RootNames();

    App().RestartApp();
    // The call only asks for the restart. The old application stays until the next frame, so code
    // that is still running in it isn't cut off.
    EXPECT_EQ(AppManager::Instance(), oldApp);
    Frame();
    EXPECT_FALSE(oldApp || oldCanvas);
    ASSERT_TRUE(AppManager::Instance());
    // The new application exists at once but has to load its managers again.
    EXPECT_FALSE(App().ManagersLoaded());

    PlayUntilShown(home);
    // The same roots in the same order: the restart has neither left an old manager behind nor
    // made one twice.
    EXPECT_EQ(RootNames(), roots);
    EXPECT_EQ(Ref(ProfileManager::Instance()), profile);
    EXPECT_EQ(ConfigManager::Data(), config);
}

TEST_F(StartTest, AnArmedResumeAsksOnceForTheTimeAndTakesOnlyTheNewAnswer) {
    StartAtHome();
    App().UIManager()->ShowScreen<UIHowToPlayController>(ViewModelID::UIHowToPlayView);
    Play(1);
    int answers = 0;
    App().OnResetServerTime.Add([&] { ++answers; });
    // The server's clock jumps ahead only after the start, so the game still goes by the old time
    // until it asks again.
    serverClockLead = 1h;
    server.RecordRequests();

    // Arming twice counts as once, and the first resume uses it up. So the two resumes below lead
    // to one request and one answer.
    App().ResetServerTimeOnResume();
    App().ResetServerTimeOnResume();
    PauseAndResume();
    PauseAndResume();
    EXPECT_EQ(server.Requests("player/poll").size(), 1u);
    EXPECT_EQ(answers, 1);
    EXPECT_LT(std::chrono::abs(ServerTimeManager::Instance().GetUTC() - (clock.Utc() + 1h)), 2s);
}

TEST_F(StartTest, AResetGoesHomeBeforeItsListenersHearOfIt) {
    StartAtHome();
    App().UIManager()->ShowScreen<UIHowToPlayController>(ViewModelID::UIHowToPlayView);
    Play(1);
    std::string heardOn;
    // Notes the screen that is current at the moment of the call. If the listeners were told
    // before the way home, this would be the how-to-play view.
    App().OnResetAppToHome.Add([&] { heardOn = App().UIManager()->GetCurrentUIController()->BaseModel()->AssetId; });
    App().ResetApp();
    Play(1);
    EXPECT_EQ(heardOn, home);
    EXPECT_EQ(Views(), Names{home});
}

// Writes every call it hears into one list as a short line, so a test can check the order across
// different kinds of calls. It keeps only a reference, so the list has to outlive the module.
struct Listener : Analytics::IAnalyticsModule {
    using Str = const std::string&;

    explicit Listener(Names& heard) : heard(heard) {}
    bool IsThirdParty() const override { return false; }
    void SetGamerName(Str name) override { heard.push_back("name " + name); }
    void SetThemeName(Str name) override { heard.push_back("theme " + name); }
    void SetLocationType(Profile::LocationType) override { heard.push_back("location"); }
    void SendScreenEnter(Str name, Str, Str, const Analytics::AnalyticsNavigationHistory&) override {
        heard.push_back("enter " + name);
    }
    void SendScreenLeave(Str name, double) override { heard.push_back("leave " + name); }
    void SendPopupEnter(Str name, Str over) override { heard.push_back("open " + name + " over " + over); }
    void SendPopupLeave(Str name, Str, double) override { heard.push_back("close " + name); }

    Names& heard;
};

TEST_F(StartTest, AnalyticsHearsOfThePlayerAndOfEveryView) {
    // The theme is reported by its configured name, "Sunrise", and not by its key.
    server.ChangeConfig([](Config::Data& data) { data.themes["Base"].name->value = "Sunrise"; });
    server.EditNewPlayers([](Profile::Player& player) {
        player.basicInfo->name = "Tess";
        player.playerPreferences->enabledZTNotifications = true;
    });
    Names heard;
    Launch();
    // The module has to be added once the analytics manager exists, but before the player is
    // known. Otherwise it would miss the name, the theme and the location.
    PlayUntil([] { return bool(App().Analytics()); });
    App().Analytics()->AddModule(std::make_unique<Listener>(heard));
    PlayUntilShown(home);
    // Taking the list out empties it, so the second half of the test starts from nothing.
    EXPECT_EQ(std::exchange(heard, {}),
              (Names{"name Tess", "theme Sunrise", "location", "close Loading", "enter GameSelection"}));

    const auto popup = App().UIManager()->ShowPopup<UIBasicPopupController>(ViewModelID::UILoadingPopupView);
    Play(1);
    App().UIManager()->ClosePopup(popup);
    App().UIManager()->ShowScreen<UIHowToPlayController>(ViewModelID::UIHowToPlayView);
    Play(1);
    // The update carries nothing but a location, so only that may be reported, without the name or
    // the theme again.
    Profile::Player moved;
    moved.location.emplace();
    ProfileManager::Instance().ApplyUpdate(moved);
    // A popup also makes the screen below it count as left. When it closes, the screen is entered
    // again before the popup's own closing is reported.
    EXPECT_EQ(heard, (Names{"open BasicPopup over GameSelection", "leave GameSelection", "enter GameSelection",
                            "close BasicPopup", "leave GameSelection", "enter HowToPlay", "location"}));
}

} // namespace
} // namespace Quarrow::Vexa
