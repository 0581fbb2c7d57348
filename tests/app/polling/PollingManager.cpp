/*
 * Checks when the game polls the server for the player, and what follows from a poll. Most tests
 * start the game, let the server record its requests and measure the time between those to the
 * poll's address. Two tests drive a PlayerPoll of their own, frame by frame, to name the scene or
 * reset it in the middle of a request. The last one follows the season's changes to analytics.
 */
#include "app/polling/PollingManager.h"

#include "analytics/AnalyticsManager.h"
#include "app/polling/PlayerPoll.h"
#include "app/profile/ProfileManager.h"
#include "backend/ConfigManager.h"
#include "backend/requests/IServerConnection.h"
#include "protocol/config.h"
#include "runtime/core/Time.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using Local::Fault;
using Protocol::ProtocolConstants::PollUrl;

constexpr double interval = 3;

struct Polling : Testing::GameTest {
    Polling() {
        server.ChangeConfig([](Config::Data& data) { data.pollSettings->playerIntervalSeconds = interval; });
    }
    // Counts recorded requests, so a test has to call RecordRequests before it relies on this.
    std::size_t Polls() const { return server.Requests(PollUrl).size(); }
    /// The seconds until then.
    double PlayToNextPoll() {
        const double start = Time::Now();
        // Comparing with the count so far makes the wait end at a new request, whether or not it
        // gets a reply.
        const std::size_t before = Polls();
        PlayUntil([&] { return Polls() > before; });
        return Time::Now() - start;
    }
};

TEST_F(Polling, HomeAsksAtTheIntervalWithItsTagsAndGetsTheNews) {
    StartAtHome();
    server.RecordRequests();
    server.EditPlayer([](Profile::Player& player) { player.pollTags["inbox"] = "7"; });
    // This wait begins somewhere within an interval, so its length says nothing. It lines the test
    // up with a poll, and its reply can bring the new tag that the next request must carry.
    PlayToNextPoll();
    EXPECT_NEAR(PlayToNextPoll(), interval, 0.2);
    EXPECT_EQ(VEXA::Decode<Protocol::PlayerPollRequest>(VEXA::Encoding::Tiny, server.Requests(PollUrl).back().body)
                  .pollTags.at("inbox"),
              "7");

    // Some 2.5 seconds of the interval are left here, so a poll within 0.2 can't be the regular
    // one. The interval then starts anew from the forced poll.
    Play(0.5);
    App().PollingManager()->ForcePollAll();
    EXPECT_LT(PlayToNextPoll(), 0.2);
    EXPECT_NEAR(PlayToNextPoll(), interval, 0.2);
}

TEST_F(Polling, AFailureIsSilentAndTheIntervalCountsFromItsEnd) {
    StartAtHome();
    server.RecordRequests();
    const auto views = Views();
    server.Inject(Fault::Status(502), {PollUrl, 1});
    // The first poll meets the 502 and the second one the stall, since each fault is good for one
    // request.
    server.Inject(Fault::Stall(), {PollUrl, 1});
    PlayToNextPoll();
    EXPECT_NEAR(PlayToNextPoll(), interval, 0.2);
    App().PollingManager()->ForcePollAll();
    // The stalled request takes 4 seconds to fail and the interval follows, 7 in all. The poll
    // forced in the meantime doesn't shorten this.
    EXPECT_NEAR(PlayToNextPoll(), 4 + interval, 0.3);
    EXPECT_EQ(Views(), views);
}

TEST_F(Polling, OnlyHomeAndTheInboxPollAndAForcedPollWaitsForThem) {
    Start();
    server.RecordRequests();
    App().PollingManager()->ForcePollAll();
    Play(interval + 1);
    EXPECT_EQ(Polls(), 0u);

    // The counts add up over the passes: neither of the first two scenes polls, each of the others
    // adds one.
    const std::pair<const char*, std::size_t> pollsAfter[] = {
        {"UIGameplayView", 0}, {"", 0}, {"UIInboxView", 1}, {"UIInboxMessageDetailsView", 2}};
    for (const auto& [scene, polls] : pollsAfter) {
        PlayerPoll poll;
        poll.Initialize();
        poll.ForcePoll();
        poll.Update(App(), scene);
        Play(0.2);
        EXPECT_EQ(Polls(), polls) << scene;
    }
}

TEST_F(Polling, AResetEndsTheWaitForTheReply) {
    Start();
    server.RecordRequests();
    PlayerPoll poll;
    poll.ForcePoll();
    poll.Update(App(), "UIInboxView");
    // Sends nothing, as the first request is still unanswered. Without the reset the third update
    // would be held back as well; with it there are two requests.
    poll.Update(App(), "UIInboxView");
    poll.Reset(App());
    poll.Update(App(), "UIInboxView");
    Play(0.5);
    EXPECT_EQ(Polls(), 2u);
}

struct SeasonListener : Analytics::IAnalyticsModule {
    bool IsThirdParty() const override { return false; }
    void SendVantorSeasonChange(const VantorSeasonAnalyticsInfo& season) override { seasons.push_back(season); }

    std::vector<VantorSeasonAnalyticsInfo> seasons;
};

TEST_F(Polling, AnalyticsHearsOfTheSeasonWhenItOrTheConfigurationChanges) {
    Start();
    App().Analytics()->AddModule(std::make_unique<SeasonListener>());
    const auto& seasons = App().Analytics()->GetAnalyticsModule<SeasonListener>()->seasons;
    Frames(3);
    // The season that is current at the start isn't reported.
    EXPECT_EQ(seasons.size(), 0u);

    // Nothing in the configuration is edited, but the next poll makes the game notice a new one,
    // and the season is reported again.
    server.ChangeConfig();
    App().ServerConnection()->RequestPlayerPoll();
    Play(0.5);
    ASSERT_EQ(seasons.size(), 1u);

    clock.SetUtc(Time::DeviceUtc() + std::chrono::days(7));
    Frames(3);
    ASSERT_EQ(seasons.size(), 2u);
    // The week's jump led into the season that directly follows the first.
    EXPECT_EQ(seasons[1].StartTimestamp(), seasons[0].ExpirationTimestamp());
}

} // namespace
} // namespace Quarrow::Vexa
