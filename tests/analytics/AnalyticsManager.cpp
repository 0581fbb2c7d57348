/*
 * Checks the reports that AnalyticsManager gives to its modules. A RecordingModule writes down
 * each report as text, with "|" between the fields, and Take hands over what has come since the
 * last Take, so each check covers just the steps before it. One fixture has a manager of its own,
 * the other uses the one of the running game. The clock moves by hand, which makes the durations
 * exact. The last tests cover helpers that need no manager.
 */
#include "analytics/AnalyticsPreferences.h"
#include "analytics/AnalyticsUtils.h"
#include "analytics/SingularAnalytics.h"
#include "app/views/IView.h"
#include "app/views/UIModel.h"
#include "backend/ConfigManager.h"
#include "backend/Deployment.h"
#include "backend/ZentEventInfo.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/RecordingModule.h"

namespace Quarrow::Vexa {

using Testing::RecordingModule;
using Reports = std::vector<std::string>;

namespace {

// The name of this class is part of the expected reports: a screen is reported as "Plain", without
// "UI" and "View", while overlays, popups and alerts go by their AnalyticsId.
class UIPlainView : public IView {
public:
    UIPlainView(std::string id, ViewLayer layer) : id(std::move(id)), layer(layer) {}
    virtual ~UIPlainView() = default;

    void PlayTransition(TransitionType, Action) override {}
    // A report that reached for the scene object would end in this exception.
    SceneObject& ViewObject() const override { throw Exception("It has none"); }
    void ShowStart() override {}
    void ShowEnd() override {}
    void HideStart() override {}
    void HideEnd() override {}
    ViewState State() const override { return ViewState::Active; }
    ViewLayer Layer() const override { return layer; }
    void SetLayer(ViewLayer value) override { layer = value; }
    const std::string& AnalyticsId() const override { return id; }

private:
    std::string id;
    ViewLayer layer;
};

Ref<AnalyticsManager> MakeManager(bool enabled = true) {
    const Ref<AnalyticsManager> manager = SceneObject::Create("Analytics")->AddComponent<AnalyticsManager>();
    manager->Initialize({{}, enabled});
    return manager;
}

class AnalyticsFacade : public Testing::StageTest {
protected:
    // Members are made in this order: the deployment exists before the manager, and the module can
    // only be added to a finished manager.
    const Deployment deployment;
    Ref<AnalyticsManager> manager = MakeManager();
    RecordingModule& module = RecordingModule::AddTo(*manager);
};

using AnalyticsInGame = Testing::GameTest;

} // namespace

TEST_F(AnalyticsFacade, ALeaveReportsTheTimeSinceTheLastLeaveOfAnyView) {
    const UIPlainView screen("home", ViewLayer::Screen);
    manager->SendAppBackground();
    manager->SendScreenEnter(&screen);
    EXPECT_EQ(module.Take(), (Reports{"AppBackground|", "ScreenEnter|Plain|"}));

    const std::pair<ViewLayer, Reports> cases[] = {
        {ViewLayer::Overlay, {"OverlayEnter|tip|home", "OverlayLeave|tip||3"}},
        {ViewLayer::Popup, {"PopupEnter|tip|home", "PopupLeave|tip||3"}},
        {ViewLayer::Alert, {"AlertEnter|tip|home", "AlertLeave|tip||3"}},
        {ViewLayer::Screen, {}}};
    for (const auto& [layer, reports] : cases) {
        const UIPlainView view("tip", layer);
        // This second before the enter counts too: 1 + 2 gives the 3 in the reports, since the
        // time runs from the previous leave and not from the view's own enter.
        clock.Advance(1);
        manager->SendSecondaryViewEnter(view, &screen);
        clock.Advance(2);
        manager->SendSecondaryViewLeave(view, nullptr);
        EXPECT_EQ(module.Take(), reports);
    }

    // The leave in the loop's last case wasn't reported but still restarted the time. Otherwise
    // the screen's leave would show 3.5 instead of 0.5.
    clock.Advance(0.5);
    manager->SendScreenLeave(&screen);
    manager->SendScreenEnter(nullptr);
    EXPECT_EQ(module.Take(), (Reports{"ScreenLeave|Plain|0.5", "ScreenEnter|<NullView>|tip"}));
}

TEST_F(AnalyticsFacade, ErrorsAndExceptionsOfTheLogAreReportedWhileItLives) {
    Log::Warning("mild");
    Log::Error("bad");
    // The exception is reported with the name of the hook as its second field, which stays empty
    // for a plain error. The warning above isn't reported.
    Guarded("a hook", [] { throw Exception("worse"); });
    EXPECT_EQ(module.Take(), (Reports{"ClientError|bad|", "ClientError|worse|a hook"}));

    for (int frame = 0; frame < 90; ++frame) {
        Log::Error("again");
        Log::Error("and again");
        Frame();
    }
    // Of 180 errors only four are reported, two for each text. Repeats are held back by text, so
    // one frequent error doesn't hide another.
    EXPECT_EQ(module.Take(), (Reports{"ClientError|again|", "ClientError|and again|", "ClientError|again|",
                                      "ClientError|and again|"}));

    manager->Object().Destroy();
    Frame();
    Log::Error("unheard");
    // The log itself keeps every error: "bad", "worse", 2 * 90 repeats and "unheard" make 183. The
    // module isn't asked again after its manager is destroyed.
    EXPECT_EQ(TakeErrors().size(), 183u);
}

TEST_F(AnalyticsFacade, EveryContentViewUsesUpTheTrigger) {
    using enum AnalyticsContentCategory;
    manager->SetContentTrigger(AnalyticsContentTrigger::Manual);
    manager->SendContentView(HomeVideo, "a");
    manager->SetContentTrigger(AnalyticsContentTrigger::Manual);
    // The trigger given here wins over the Manual one that was set, yet uses it up as well, so the
    // next view is Undefined.
    manager->SendContentView(Leaderboard, "b", AnalyticsContentTrigger::Automatic, AnalyticsContentType::Region);
    manager->SendContentView(HomeVideo, "c");
    EXPECT_EQ(module.Take(), (Reports{"ContentView|HomeVideo|a|Manual|-", "ContentView|Leaderboard|b|Automatic|Region",
                                      "ContentView|HomeVideo|c|Undefined|-"}));
}

TEST_F(AnalyticsFacade, EveryModuleGetsAReport) {
    auto second = std::make_unique<RecordingModule>(true);
    // Taken before the move, which leaves the pointer empty. The module itself stays where it is.
    RecordingModule& thirdParty = *second;
    manager->AddModule(std::move(second));
    const Config::DateTimeUTC record(7);
    manager->LogEvent(record);
    EXPECT_EQ(module.Take(), Reports{"Event|" + record.ToString()});
    EXPECT_EQ(thirdParty.Take(), Reports{"Event|" + record.ToString()});
}

TEST_F(AnalyticsFacade, ThirdPartiesAreOnlyForPlayersWhoHaveNotRefused) {
    for (const bool refuses : {true, false}) {
        AnalyticsPreferences::SetDisableShareWithThirdParty(refuses);
        // Drops the calls made so far, so that the check below sees only those that come with the
        // new manager.
        host.TakeCalls();
        const Ref<AnalyticsManager> fresh = MakeManager();
        fresh->AddModule(std::make_unique<RecordingModule>(true));
        EXPECT_EQ(fresh->GetAnalyticsModule<RecordingModule>() == nullptr, refuses);
        EXPECT_EQ(fresh->GetAnalyticsModule<Analytics::SingularAnalytics>() == nullptr, refuses);
        EXPECT_EQ(host.TakeCalls().empty(), refuses);
        // A module that isn't a third party's is accepted even after a refusal.
        fresh->AddModule(std::make_unique<RecordingModule>(false));
        EXPECT_TRUE(fresh->GetAnalyticsModule<RecordingModule>());
    }
}

TEST_F(AnalyticsFacade, DisabledItHasNoModulesButKeepsIds) {
    manager->DisableAnalytics();
    // Covers both ways to be disabled. The first manager already had the fixture's module, so
    // disabling must also remove what was there, and the test leaves that module alone from here
    // on.
    for (const Ref<AnalyticsManager>& disabled : {manager, MakeManager(false)}) {
        disabled->AddModule(std::make_unique<RecordingModule>());
        EXPECT_FALSE(disabled->GetAnalyticsModule<RecordingModule>());
        disabled->SetInstanceId("game");
        disabled->SetupZentide({});
        EXPECT_EQ(disabled->InstanceId(), "game");
    }
}

TEST_F(AnalyticsInGame, ATournamentHasItsIdsFromSetUpToTearDown) {
    StartAtHome();
    AnalyticsManager& manager = *App().Analytics();
    RecordingModule& module = RecordingModule::AddTo(manager);
    ZentEventInfo window;
    // With a repeat count of 2 and a lobby of 45 s, the id ends in 1704067245 + 2 * 240 + 45 =
    // 1704067770.
    window.eventId = "quick-cup"; // first at 1704067245, then every 240 s
    window.repeatCount = 2;
    window.zentideEvent.emplace().zentideEventId = "cup";
    window.zentideEvent->lobbyDuration = 45;

    manager.SetupZentide(window);
    const std::string instanceId = manager.InstanceId();
    EXPECT_EQ(instanceId.size(), 36u);
    manager.SetupZentideMinigame({80, "10x20"});
    clock.Advance(4);
    // The report joins several sources: 12 and the score 900 from this call, 80 from the
    // minigame's setup, and the 4 seconds that the clock has advanced since.
    manager.SendZentidePause(12, {.score = 900});
    manager.TearDownZentide();
    EXPECT_EQ(module.Take(), (Reports{"InstanceId|" + instanceId, "ZentideId|cup:1704067770",
                                      "ZentidePause|12|4|80|900", "ClearInstanceId", "ClearZentideId"}));
    EXPECT_EQ(manager.InstanceId() + manager.ZentideId(), "");

    // After the tear-down the same manager goes on with ordinary reports.
    App().OnPauseApplication();
    App().OnResumeApplication();
    EXPECT_EQ(module.Take(), (Reports{"AppBackground|GameSelection", "AppForeground|GameSelection"}));
}

TEST_F(AnalyticsInGame, ASeasonIsNamedAfterTheStartOfItsPresentRound) {
    StartAtHome();
    // A copy, so the change of eventId below doesn't touch the active config.
    Config::VantorSeason season = ConfigManager::Active().vantorSeasons.at("weekly");
    const VantorSeasonAnalyticsInfo info(&season);
    // 1799020800 is midnight UTC on a Monday, 20,822 whole days after the start of 1970. The round
    // ends seven days later.
    EXPECT_EQ(info.AnalyticsId(), "config-weekly_1799020800");
    EXPECT_EQ(info.ExpirationTimestamp() - info.StartTimestamp(), 7 * 86'400);

    // Such a season gets an empty id, and a missing one gives 0 as its start, both without an
    // exception.
    season.eventId = "friday-cup"; // not on a Monday
    EXPECT_EQ(VantorSeasonAnalyticsInfo(&season).AnalyticsId(), "");
    EXPECT_EQ(VantorSeasonAnalyticsInfo(nullptr).StartTimestamp(), 0);
}

TEST(AnalyticsNavigationHistory, KeepsTheLastTen) {
    Analytics::AnalyticsNavigationHistory history;
    for (int screen = 1; screen <= 12; ++screen)
        history.AddScreen(std::to_string(screen));
    // Twelve screens push out "1" and "2". False lists the newest first, true the oldest.
    EXPECT_EQ(history.GetMostRecentOrderedList(false), (Reports{"12", "11", "10", "9", "8", "7", "6", "5", "4", "3"}));
    EXPECT_EQ(history.GetMostRecentOrderedList(true).front(), "3");
}

TEST(AnalyticsUtils, AViewsNameLosesOnlyALeadingUIAndATrailingView) {
    // Each end is cut once at most, so "UIUIViewView" keeps its inner "UIView". "ViewUI" has both
    // words at the wrong ends and stays whole.
    const std::pair<const char*, const char*> cases[] = {
        {"UIGenericPopupView", "GenericPopup"}, {"UIView", ""}, {"ViewUI", "ViewUI"}, {"UIUIViewView", "UIView"}};
    for (const auto& [assetId, name] : cases)
        EXPECT_EQ(AnalyticsUtils::GetViewNameFromModel(UIModel(assetId)), name);
}

} // namespace Quarrow::Vexa
