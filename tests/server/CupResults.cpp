// What a cup leaves in the players' accounts, and what players can ask the backend about cups.
#include "server/cup/CupResults.h"

#include "protocol/protocol_zentide.h"
#include "server/cup/Prizes.h"
#include "server/storage/Tables.h"
#include "tests/server/ServerTest.h"

namespace Quarrow::Local {

using namespace Protocol::Leaderboard;
using namespace Protocol::MatchMaker;
using namespace Protocol::RealTime;
using namespace Protocol::Zentide;

namespace {

// Plays cups without a game server: players enter, the test makes up the results, and the accounts
// and the database show what is left of them. The database file lies in the folder, which outlives
// each world, so whatever is found after Restart must have been stored.
class CupResults : public testing::Test {
protected:
    CupResults() { Restart(); }
    void Restart() {
        // The old world has to go first, or two of them would have the same database file open at
        // once.
        world.reset();
        world.reset(new World{[] { return Instant(); }, Configuration(CONTENT "/config.bin", ""),
                              Database(folder.Path() / "vexa.db", Tables)});
    }
    // Sets just what the tests look at in an otherwise new account, and returns the id under which
    // cups, results and Player know it.
    std::string AddPlayer(const std::string& name, const std::string& city) {
        Account account = NewAccount(world->configuration.Data(), {});
        account.profile.basicInfo->name = name;
        account.profile.location->city = city;
        return world->accounts.Add("the device of " + name, std::move(account)).GamerId();
    }
    const Profile::Player& Player(const std::string& gamerId) { return world->accounts.Find(gamerId)->profile; }

    Cup Open() {
        return cups.Open(world->configuration.SharedData(), world->configuration.Data().zentideEvents.at("quick-cup"),
                         0, Instant());
    }

    const Testing::TemporaryFolder folder;
    Cups cups;
    std::unique_ptr<World> world;
};

/// Asks the backend, at midnight, when the preview of a cup begins.
class CupCalls : public ServerTest {
protected:
    CupCalls() { SignIn(); }
    MatchMakerStartResponse Search(const std::string& event = "quick-cup") {
        return Call<MatchMakerStartResponse>("zentide/match", ZentideMatchRequest(event));
    }
};

} // namespace

TEST_F(CupResults, CountOnceAndTheWinnersOutlastARestart) {
    const std::string home = "Lima", ada = AddPlayer("Ada", "Berlin"), bo = AddPlayer("Bo", home);
    const Cup cup = Open();
    // Bo enters first because bots get a home in the city of the first person. That gives Lima
    // several players, which the positions below rely on.
    for (const std::string& player : {bo, ada})
        cups.Enter(cup, world->accounts.CardOf(player));
    UpdatePlayerResultRequest results(cup.gameSessionId, Config::GameMode::Zentide, Config::DateTimeUTC(0), "hash", {});
    // Player, whether he won, last gate and score. Bo has by far the best score but is out in gate
    // 2, so the winners go before him: bot-0 with 300, Ada with 200, bot-3 with 100, then Bo at
    // position 3, counted from 0.
    const std::tuple<std::string, bool, int, int> players[] = {
        {bo, false, 2, 9000}, {"bot-3", true, 3, 100}, {ada, true, 3, 200}, {"bot-0", true, 3, 300}};
    for (const auto& [player, hasWon, gate, score] : players)
        results.updatePlayerResultPayloads.emplace_back(player, "").updatePlayerResultZentidePayload =
            UpdatePlayerResultZentidePayload("quick-cup", hasWon, 6150, gate, score,
                                             Profile::DravixStats(1, 2, 3, 4, 5, 6, 7, 8));
    const Cups::Rows ranking = cups.Close(results);
    ApplyCupResults(*world, cup, results, ranking);
    // The same results come a second time, as they may when storing is repeated; the game count
    // must still be 1.
    ApplyCupResults(*world, cup, results, ranking);

    EXPECT_EQ(Player(bo).analyticsInfo->zentideGameCount, 1);
    const Profile::Leaderboard& entry = Player(bo).leaderboards.at("quick-cup");
    EXPECT_EQ(entry.yourPlacement, 3);
    EXPECT_EQ(entry.totalPlayers, 4);
    const Profile::ZentideStatsField& game = entry.zentStats.value();
    EXPECT_EQ(game.gatesAmount, 3);
    EXPECT_EQ(game.finalGate, 2);
    EXPECT_EQ(game.locationPosition, 2) << "after the bots, who live there too";
    // The stats were filled with eight different numbers, so one that ends up in the wrong field
    // would show.
    EXPECT_EQ(game.dravixStats->tSpinsTriple, 8);

    Restart();
    const Cups::Rows winners = WinnersOfLatestCup(world->database);
    // Without a city the board holds all winners, with one just those who live there. Ada is
    // second of three, at position 1. The two bots in Lima make up the local board, where Bo has
    // no row since he lost.
    const Cups::Board all = BoardOf(winners, ada, std::nullopt), local = BoardOf(winners, bo, home);
    EXPECT_EQ(all.totalPlayers, 3);
    EXPECT_EQ(all.requestedPlayerInfo.value().position, 1);
    EXPECT_EQ(all.leaderboardStatus, LeaderboardStatus::Closed);
    EXPECT_EQ(local.totalPlayers, 2);
    EXPECT_FALSE(local.requestedPlayerInfo);
}

TEST_F(CupResults, EachPrizeHasAMessageWithTheFormToClaimIt) {
    const std::string ada = AddPlayer("Ada", "Berlin");
    const Cup cup = Open();
    ZentideUpdatePrizeDrawPoolRequest won("quick-cup", {});
    // The champion's message is written before the one for the top 3, and later messages go to the
    // front, so the inbox has them the other way round. No account belongs to bot-3, whose prize
    // must be passed over.
    won.prizeDrawNotifications["champion"].push_back(ada);
    won.prizeDrawNotifications["top-3"].push_back(ada);
    won.prizeDrawNotifications["top-3"].push_back("bot-3");
    HandOutPrizes(*world, cup, won);
    const auto& inbox = Player(ada).inboxMessages;
    ASSERT_EQ(inbox.size(), 2u);
    EXPECT_EQ(inbox[0].prizeDrawId, "top-3") << "the latest comes first";
    EXPECT_EQ(inbox[1].title, "You won $1,000");
    EXPECT_EQ(inbox[1].prizeDisplay, "$1,000");
    EXPECT_EQ(inbox[1].inboxDisplayId, "prize");
    EXPECT_TRUE(inbox[1].bulkReadable);
    EXPECT_EQ(inbox[1].zentideInstanceId, cup.gameSessionId);
    EXPECT_NE(inbox[0].inboxMessageId, inbox[1].inboxMessageId);
}

TEST_F(CupResults, TheLatestMessagesStayAndUnclaimedPrizesLongest) {
    const std::string ada = AddPlayer("Ada", "Berlin");
    ZentideUpdatePrizeDrawPoolRequest won("quick-cup", {});
    won.prizeDrawNotifications["champion"].push_back(ada);
    // Message 249 is the oldest, as the inbox starts with the latest. With the new prize there are
    // 251, of which 200 stay. If all others are claimed, those are the new one, 0 to 197 and the
    // unclaimed 249. If none is claimed, age alone decides: the new one and 0 to 198.
    for (const auto& [areOthersClaimed, last] : {std::pair(true, "249"), {false, "198"}}) {
        world->accounts.Edit(*world->accounts.Find(ada), [&](Account& edited) {
            auto& inbox = edited.profile.inboxMessages.Renew();
            for (int number = 0; number < 250; ++number) {
                Profile::InboxMessage& message =
                    inbox.emplace_back(std::to_string(number), "", "", 0, true, true, "prize", "test");
                message.prizeDrawId = "champion";
                message.formCompleted = areOthersClaimed && number < 249;
            }
        });
        HandOutPrizes(*world, Open(), won);
        const auto& inbox = Player(ada).inboxMessages;
        ASSERT_EQ(inbox.size(), 200u);
        EXPECT_EQ(inbox[0].title, "You won $1,000");
        EXPECT_EQ(inbox[198].inboxMessageId, "197");
        EXPECT_EQ(inbox[199].inboxMessageId, last);
    }
}

TEST_F(CupCalls, ThereAreTicketsWhileTheLobbyIsOpen) {
    using enum MatchMakingStatus;
    // The seconds add up: the searches happen 44, 46, 104 and 106 seconds after midnight. So the
    // lobby opens between the first two and closes between the last two.
    const std::tuple<const char*, double, MatchMakingStatus> cases[] = {
        {"preview", 44, TimeOut}, {"lobby", 2, MatchFound}, {"its end", 58, MatchFound}, {"game", 2, TimeOut}};
    for (const auto& [phase, seconds, status] : cases) {
        clock.Advance(seconds);
        EXPECT_EQ(Search().matchMakingStatus, status) << phase;
    }
    EXPECT_EQ(Search("no such cup").matchMakingStatus, TimeOut);
}

TEST_F(CupCalls, TheChannelIsForThoseWhoHaveATicket) {
    clock.Advance(50);
    const MatchMakerStartResponse found = Search();
    const MatchMakerZentideInfo& info = found.matchMakerZentideInfo.value();
    EXPECT_NE(info.globalLeaderboardId, info.localLeaderboardId);
    const std::string channel = server->ChannelUrl() + info.pubNubChannel, ownKey = info.pubNubAuthKey;
    const std::string key = server->SubscribeKey();
    // Both keys and the channel must fit, or the answer is 403. After the channel comes the
    // cursor: none, a negative one or 2^63, which is one more than a signed 64-bit number holds,
    // gives 404.
    const std::tuple<std::string, std::string, std::string, int> cases[] = {
        {channel + "/0", key, ownKey, 200},
        {channel + "/0", "vx-ch-0", ownKey, 403},
        {channel + "/0", key, "0", 403},
        {server->ChannelUrl() + "other/0", key, ownKey, 403},
        {channel, key, ownKey, 404},
        {channel + "/-1", key, ownKey, 404},
        {channel + "/9223372036854775808", key, ownKey, 404}};
    for (const auto& [url, subscribeKey, authKey, status] : cases) {
        const auto reply = Exchange(url, {{"Subscribe-Key", subscribeKey}, {"Authorization", authKey}});
        EXPECT_EQ(reply.value().status, status) << url;
        if (status == 200)
            EXPECT_EQ(std::ranges::count(reply->body, '\n'), 2) << "the cursor, and how things stand";
    }

    const LeaderboardFetchWinnersRequest byId(LeaderboardRequestType::GivenLeaderbordEventId);
    const auto statusOf = [&](const std::string& board) {
        LeaderboardFetchWinnersRequest request = byId;
        request.leaderboardEventId = board;
        return Call<LeaderboardFetchResponse>("leaderboard/fetchwinners", request).leaderboardStatus;
    };
    EXPECT_EQ(statusOf(info.globalLeaderboardId), LeaderboardStatus::Open);
    EXPECT_EQ(statusOf(info.localLeaderboardId), LeaderboardStatus::Open);
    EXPECT_EQ(statusOf("that of a server that has ended"), LeaderboardStatus::Closed) << "nobody waits for that";
}

} // namespace Quarrow::Local
