// What the attribution service is told.
#include "analytics/AnalyticsPreferences.h"
#include "analytics/SingularAnalytics.h"
#include "app/log/L.h"
#include "base/Base64.h"
#include "runtime/device/Codes.h"
#include "runtime/device/Files.h"
#include "tests/support/game/BackendTest.h"

namespace Quarrow::Vexa {
namespace {

using Milestones = std::vector<std::string>;
using Info = Profile::AnalyticsInfo;

// Checks which events reach the attribution service, at two levels. The AttributionModule tests
// call a SingularAnalytics directly and compare the list of calls that RecordingService has noted
// down. The AttributionInGame tests play the app against the local server and compare the bodies
// of the requests at the attribution path. The list of calls is shared by the steps of a test and
// emptied by Take, so what the module's constructor has already caused must be taken away before a
// test counts its own events.
struct RecordingService : Analytics::IAttributionService {
    void SetApiKey(std::string key) override { calls.push_back("key " + key); }
    void SetApiSecret(std::string secret) override { calls.push_back("secret " + secret); }
    void SetReportsPurchases(bool reports) override { calls.push_back(reports ? "purchases" : "no purchases"); }
    void Initialize() override { calls.push_back("initialize"); }
    void SendEvent(const std::string& name) override { calls.push_back(name); }
    // The attributes are joined to the name, so one string comparison covers both, as in
    // "registration|registered_user_id=g2".
    void SendEvent(const std::string& name, const Attributes& attributes) override {
        calls.push_back(name);
        for (const auto& [key, value] : attributes)
            calls.back() += "|" + key + "=" + value;
    }
    // The exchange leaves an empty list behind, so a second call returns only what has come since
    // the first.
    Milestones Take() { return std::exchange(calls, {}); }

    Milestones calls;
};

class AttributionModule : public Testing::StageTest {
protected:
    // This body runs after the members are built, so the module exists before the profile has its
    // id. Tests that don't call SetGamerId still expect g1 in their events.
    AttributionModule() {
        Profile::Player player;
        player.basicInfo.emplace().gamerId = "g1";
        ProfileManager::Instance().ApplyUpdate(player);
    }

    // Members are built in the order of their declaration. The first test finds the key and the
    // secret at the service before it has called anything, so keys and service must both stay
    // above module.
    const struct Keys : Deployment {
        Keys() {
            singularApiKey = "abc1234";
            singularSecret = "AbcdEfgh";
        }
    } keys;
    RecordingService service;
    Analytics::SingularAnalytics module{service};
};

class AttributionInGame : public Testing::BackendTest {
protected:
    // The recording has to be on before the app starts, or AppLaunch would be missing from Sent.
    AttributionInGame() {
        deployment.singularApiKey = "abc1234";
        deployment.singularSecret = "AbcdEfgh";
        server.RecordRequests();
    }

    // The flag is changed on the server, and the poll then brings it to the app as an update of
    // the profile. The player must already have an analyticsInfo, since it is dereferenced
    // unchecked.
    void ReachMilestone(std::optional<bool> Info::* hasDone) {
        server.EditPlayer([=](Profile::Player& player) { (*player.analyticsInfo).*hasDone = true; });
        PlayUntilDone(Poll());
        Frames(2);
    }
    Milestones Sent() const {
        Milestones bodies;
        for (const Local::Request& request : server.Requests(Local::AttributionPath))
            bodies.push_back(request.body);
        return bodies;
    }
    // AppLaunch carries no attributes and so can't be built with this; the tests write its body
    // out.
    static std::string Event(const std::string& name) {
        return R"({"event":")" + name + R"(","attributes":{"registered_user_id":")" + Player().basicInfo->gamerId
               + R"("}})";
    }
};

Info InfoOf(bool hasDoneAll, std::optional<int> battles, std::optional<int> tournaments) {
    Info info;
    info.hasPlayedAgain = info.hasChangedTheme = info.hasSeenLeaderboard = hasDoneAll;
    info.vantorGameCount = battles;
    info.zentideGameCount = tournaments;
    return info;
}

TEST_F(AttributionModule, SetsTheServiceUpAndTellsWhoHasStarted) {
    EXPECT_EQ(service.Take(), (Milestones{"key abc1234", "secret AbcdEfgh", "purchases", "initialize"}));
    module.Initialize();
    // The id that is passed in counts here, not the g1 of the profile.
    module.SetGamerId("g2");
    EXPECT_EQ(service.Take(), (Milestones{"AppLaunch", "registration|registered_user_id=g2"}));
}

TEST_F(AttributionModule, AMilestoneIsReachedWhenAnUpdateOfTheProfileFirstTellsIt) {
    const Info fresh = InfoOf(false, {}, {});
    // An event needs an earlier info to compare with and a count that rises to exactly the number
    // of a milestone. From 4 to 6 battles nothing is sent for 5, and from 6 down to 5 nothing
    // either. The two games have different numbers: 20 is one for battles but not for tournaments,
    // and 2 is one for tournaments.
    const struct {
        std::optional<Info> before, now;
        Milestones events;
    } cases[] = {
        {{}, InfoOf(true, 1, 2), {}},
        {fresh, fresh, {}},
        {fresh, InfoOf(false, 1, 1), {"vantor_match_1"}},
        {InfoOf(false, 4, 1), InfoOf(false, 6, 2), {"zentide_match_2"}},
        {InfoOf(false, 5, 5), InfoOf(false, 5, 5), {}},
        {InfoOf(false, 6, 6), InfoOf(false, 5, 5), {}},
        {InfoOf(false, 19, 9), InfoOf(false, 20, 10), {"vantor_match_20", "zentide_match_10"}},
        {InfoOf(false, 8, 19), InfoOf(false, 10, 20), {"vantor_match_10"}},
        {InfoOf(true, 2, 0), InfoOf(false, 2, 0), {}},
        {InfoOf(false, 4, 4),
         InfoOf(true, 5, 5),
         {"vantor_played_again", "vantor_match_5", "theme_changed", "leaderboard_seen", "zentide_match_5"}},
    };
    service.Take();
    for (const auto& [before, now, events] : cases) {
        module.SetAnalyticsInfo(before, now);
        Milestones expected;
        for (const std::string& event : events)
            expected.push_back(event + "|registered_user_id=g1");
        EXPECT_EQ(service.Take(), expected) << now->ToString();
    }
    // With a single info there is nothing to compare, so even flags that are set send nothing.
    module.SetAnalyticsInfo(InfoOf(true, 1, 2));
    EXPECT_EQ(service.Take(), Milestones());
}

TEST_F(AttributionModule, TournamentsCountByTheirStartTheWinAndThePlace) {
    service.Take();
    module.SendZentideGameStart(VantorSeasonAnalyticsInfo());
    module.SendZentideWin();
    // Both limits are inclusive: 1 and 25 give top_25, 26 and 50 give top_50, and 51 gives no
    // event. Five calls therefore leave four events.
    for (const int position : {1, 25, 26, 50, 51})
        module.SendZentideWinPosition(position);
    Milestones expected;
    for (const char* name :
         {"zentide_game_start", "zentide_win", "zentide_top_25", "zentide_top_25", "zentide_top_50", "zentide_top_50"})
        expected.push_back(name + std::string("|registered_user_id=g1"));
    EXPECT_EQ(service.Take(), expected);
}

TEST_F(AttributionInGame, EventsArriveInOrderAndTheKeyStaysSecret) {
    std::string log;
    const Subscription listening = Log::Current().OnLine.Add([&](const LogLine& line) { log += line.message; });
    L::enabled = true;
    StartAtHome();
    L::enabled = false;
    // The listener writes to a local string by reference, so it has to go before the test ends.
    Log::Current().OnLine.Remove(listening);
    ReachMilestone(&Info::hasChangedTheme);
    EXPECT_EQ(Sent(), (Milestones{R"({"event":"AppLaunch"})", Event("registration"), Event("theme_changed")}));

    const std::string credentials = ToBase64("abc1234:AbcdEfgh");
    const Local::Request sent = server.Requests(Local::AttributionPath).at(0);
    EXPECT_EQ(sent.Header("Authorization"), "Basic " + credentials);
    EXPECT_EQ(sent.Header("Content-Type"), "application/json");
    // Base64 can be undone by anyone, so the encoded pair counts as a secret just like its two
    // parts.
    for (const std::string& secret : {std::string("abc1234"), std::string("AbcdEfgh"), credentials}) {
        EXPECT_EQ(log.find(secret), std::string::npos);
        for (const std::filesystem::path& file :
             std::filesystem::recursive_directory_iterator(host.facts.persistentFolder))
            EXPECT_EQ(ReadFile(file).value_or("").find(secret), std::string::npos) << file;
    }
}

TEST_F(AttributionInGame, AFailureCostsOneEventAndAStallOnlyDelays) {
    server.Inject(Local::Fault::Status(500), {Local::AttributionPath, 1});
    StartAtHome();
    // These are AppLaunch and the registration. The request that was answered with 500 is in the
    // list too, so a second attempt at it would make three.
    EXPECT_EQ(Sent().size(), 2u);
    server.Inject(Local::Fault::Stall(), {Local::AttributionPath, 1});
    ReachMilestone(&Info::hasSeenLeaderboard);
    ReachMilestone(&Info::hasChangedTheme);
    // The leaderboard event hangs at the server and the theme event waits behind it, because the
    // next request starts only when the one before has ended.
    EXPECT_EQ(Sent().size(), 3u);
    server.Release();
    PlayUntil([&] { return Sent().size() == 4; });
    EXPECT_EQ(Sent().back(), Event("theme_changed"));
}

TEST_F(AttributionInGame, NothingIsSentForAPlayerWhoHasRefused) {
    const auto refuse = [](Profile::Player& player) {
        player.basicInfo->name = "Tess";
        player.playerPreferences->enabledZTNotifications = true;
        player.gdprPreferences.emplace(true, false);
    };
    server.EditNewPlayers(refuse);
    Start();
    PlayUntilIdleAtHome();
    EXPECT_EQ(Sent(), Milestones{R"({"event":"AppLaunch"})"}) << "the refusal only came with the sign-in";

    // Recording again starts an empty list, so the AppLaunch of the first run no longer counts.
    server.RecordRequests();
    App().RestartApp();
    Frames(2);
    PlayUntil([] { return App().ManagersLoaded(); });
    PlayUntilIdleAtHome();
    ReachMilestone(&Info::hasChangedTheme);
    // After the restart the refusal is known from the beginning, so not even AppLaunch goes out.
    EXPECT_EQ(Sent(), Milestones());
}

} // namespace
} // namespace Quarrow::Vexa
