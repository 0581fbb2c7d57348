/*
 * Calls the layers between the app and the device and compares the texts of the host calls that
 * result. TakeCalls hands over the calls made since it was last used, so a check sees just the
 * steps before it. The host's answers are taken up in a later frame, which is why requests are
 * followed by Frame. The app's own log is collected as well, to show which values must not appear
 * in it.
 */
#include "app/device/AnticheatManager.h"
#include "app/device/NativeToolkit.h"
#include "app/device/QualityManager.h"
#include "app/device/ShareExternalManager.h"
#include "app/device/VornPlugins.h"
#include "app/log/L.h"
#include "backend/content/BundleManager.h"
#include "runtime/core/Screen.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/device/Preferences.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using Texts = std::vector<std::string>;

/// With the game's own log switched on.
struct BridgesTest : Testing::StageTest {
    BridgesTest() {
        L::enabled = true;
        // The subscriber holds its own share of the string, so a line logged after the fixture's
        // members are gone still has a place to go.
        Log::Current().OnLine.Add([log = log](const LogLine& line) { *log += line.message + "\n"; });
    }
    // The switch is static and would otherwise stay on for the tests that follow.
    ~BridgesTest() override { L::enabled = false; }

    const std::shared_ptr<std::string> log = std::make_shared<std::string>();
};

TEST_F(BridgesTest, OneShareRunsAtATimeUntilTheHostAnswers) {
    ShareExternalManager& sharing = ShareExternalManager::Instance();
    host.holdsAnswers = true;
    const RoutineHandle share = sharing.ShareApp("Vexa", "Join me", "Share with", "https://vexa.example");
    // While the host holds its answer the share goes on, however much time passes. A further
    // request gets the handle of the running share and doesn't reach the host.
    Frame(3600);
    EXPECT_EQ(sharing.ShareApp("Another", "", "", ""), share);
    EXPECT_EQ(sharing.ShareLogs("log.txt"), share);
    EXPECT_EQ(sharing.ShareGamer(), share);
    EXPECT_TRUE(share.IsRunning());
    EXPECT_EQ(host.TakeCalls(), Texts{"Share|Vexa|Join me|Share with|https://vexa.example"});

    host.ReleaseAnswers();
    Frame();
    EXPECT_FALSE(share.IsRunning());
    EXPECT_FALSE(sharing.ShareGamer());
    clock.SetUtcOffset(std::chrono::hours(2));
    host.facts.app.buildNumber = 7;
    sharing.ShareLogs("log.txt");
    const std::string call = host.TakeCalls().at(0);
    // The expected 3:00 is 1:00 UTC on the stage's clock plus the offset of two hours, and the 7
    // is the build number. What lies between the two checked ends, the rest of the time, is left
    // open.
    EXPECT_TRUE(call.starts_with("Share|Send log file|Dravix Log Production-7 (1/4/2027 3:00")) << call;
    EXPECT_TRUE(call.ends_with(")|Send log file||log.txt")) << call;
}

TEST_F(BridgesTest, AShareTellsHowItEnded) {
    // With success the text is the result itself, or "Done" if it is empty. Without success an
    // empty text means "Cancel" and a filled one "Fail".
    const std::pair<ShareResult, const char*> cases[] = {
        {{true, "Mail"}, "Mail"}, {{false, ""}, "Cancel"}, {{true, ""}, "Done"}, {{false, "No room"}, "Fail"}};
    for (const auto& [answer, result] : cases) {
        host.shareResult = answer;
        ShareExternalManager::Instance().ShareApp("", "", "", "");
        Frame();
        EXPECT_EQ(ShareExternalManager::Instance().AnalyticsResult(), result);
    }
}

TEST_F(BridgesTest, AnAlertAnswersOnlyOnAPhoneAndOnlyWithAButton) {
    std::vector<int> answers;
    const auto ask = [&](int button) {
        host.alertButton = button;
        NativeToolkit::ShowAlert("Sure?", "No reminders", {"No", "Yes"}, [&](int index) { answers.push_back(index); });
        Frame();
    };
    // Off a phone the alert doesn't get to the host, and the denied permission has no effect:
    // notifications count as enabled.
    host.status.notifications = Permission::Denied;
    ask(0);
    EXPECT_EQ(host.TakeCalls(), Texts());
    EXPECT_TRUE(NativeToolkit::AreAndroidNotificationsEnabled());

    host.facts.isMobile = true;
    ask(1);
    EXPECT_EQ(host.TakeCalls(), Texts{"ShowAlert|Sure?|No reminders|No|Yes"});
    // A dismissal doesn't call back, so the answers still hold just the 1 from the step before.
    ask(Alert::dismissed);
    EXPECT_EQ(answers, std::vector{1});
    EXPECT_FALSE(NativeToolkit::AreAndroidNotificationsEnabled());
}

TEST_F(BridgesTest, TheFirstWebAddressOpensAndItsQueryIsNotLogged) {
    // The file address and the empty one are passed over. Once the first web address has opened,
    // the one after it isn't tried.
    VornPlugins::OpenUrlWithFallbacks("file:///etc/passwd",
                                      {"", "https://a.example/?device=SECRET", "https://b.example"});
    VornPlugins::OpenFirstOpenableUrl({"mailto:a@b.example"});
    EXPECT_EQ(host.TakeCalls(), Texts{"OpenUrl|https://a.example/?device=SECRET"});
    EXPECT_NE(log->find("OpenUrl https://a.example/"), std::string::npos);
    EXPECT_EQ(log->find("SECRET"), std::string::npos);
}

TEST_F(BridgesTest, BotDetectionHearsOfAGameAndTheLogNotOfItsId) {
    const Ref<AnticheatManager> anticheat = SceneObject::Create("Anticheat")->AddComponent<AnticheatManager>();
    anticheat->Initialize({});
    anticheat->NewCircularContext(AnticheatManager::CONTEXT_ZENTIDE, "SECRET");
    anticheat->SetUnbotifyParameter("vibration", false);
    anticheat->SetUnbotifyParameter("dravix_id", "marathon");
    anticheat->EndContext();
    EXPECT_EQ(host.TakeCalls(),
              (Texts{"StartBotDetection|production|0", "OpenBotContext|ZENT", "SetCorrelationId|SECRET",
                     "SetBotParameter|build_id|1", "SetBotParameter|vibration|false",
                     "SetBotParameter|dravix_id|marathon", "CloseBotContext"}));
    // The log names the call but leaves out its value, which the host did receive.
    EXPECT_NE(log->find("[SetCorrelationId]"), std::string::npos);
    EXPECT_EQ(log->find("SECRET"), std::string::npos);
}

TEST_F(BridgesTest, QualityLowersTheResolutionFromTheScreensOwn) {
    // Both sides shrink by one factor and fractions are dropped: 3040 * 540 / 1440 = 1140, 1280 *
    // 480 / 720 = 853.3 becomes 853, and 2337 * 540 / 1080 = 1168.5 becomes 1168.
    const std::pair<Vector2, Vector2> cases[] = {
        {{1440, 3040}, {540, 1140}}, {{720, 1280}, {480, 853}}, {{1080, 2337}, {540, 1168}}};
    for (const auto& [physical, reduced] : cases) {
        Resize(physical);
        const auto quality = Make("<Object><QualityManager/></Object>")->GetComponent<QualityManager>();
        EXPECT_EQ(Screen::Size(), reduced);
        quality->SetHighResolution(true);
        // The second adjustment must start from the physical size again. Starting from the reduced
        // one could shrink the picture further with each call.
        quality->AdjustScreenResolution();
        EXPECT_EQ(Screen::Size(), reduced);
    }
    EXPECT_EQ(Preferences::GetInt("HIGH_RESOLUTION_KEY"), 1);
}

TEST_F(BridgesTest, ObjectsLeaveTheBuildsThatTheyDontBelongIn) {
    host.facts.system = "Android 14";
    const std::pair<std::string, bool> cases[] = {{R"(<DestroyOnBuild AndroidDestroy="true"/>)", false},
                                                  {R"(<DestroyOnBuild IosDestroy="true" editorDestroy="true"/>)", true},
                                                  {"<DestroyOnProduction/>", false}};
    for (const auto& [component, stays] : cases) {
        const Ref<SceneObject> object = Make("<Object>" + component + "</Object>");
        Frame();
        // The Ref turns false once its object has been destroyed, so no lookup in the scene is
        // needed.
        EXPECT_EQ(bool(object), stays) << component;
    }
}

TEST_F(BridgesTest, UnusedAssetsGoWhenMemoryIsShortAndAtAPause) {
    using enum Lifecycle::Change;
    Make("<Object><LowMemoryHandler/></Object>");
    Frame();
    int unloads = 0;
    BundleManager::Instance().UnloadUnusedAssetObservers.Add([&] { ++unloads; });
    // The numbers are running totals: two shortages and a pause make 3, and Resume adds nothing.
    for (const auto& [change, expected] : {std::pair(LowMemory, 1), {LowMemory, 2}, {Pause, 3}, {Resume, 3}}) {
        Lifecycle::Report(change);
        Frames(5);
        EXPECT_EQ(unloads, expected);
    }
}

TEST_F(BridgesTest, ALogHandlerQuitsAtAnExceptionButNotAtAnError) {
    Make("<Object><LogHandler/></Object>");
    Log::Error("Bad");
    Frame();
    EXPECT_FALSE(Lifecycle::HasQuit());
    // The join makes sure that the exception has been reported before the next frame, in which the
    // handler is expected to act on it.
    std::jthread([] { Guarded("a test on another thread", [] { throw Exception("Worse"); }); }).join();
    Frame();
    EXPECT_TRUE(Lifecycle::HasQuit());
    EXPECT_EQ(TakeErrors().size(), 2u);
}

} // namespace
} // namespace Quarrow::Vexa
