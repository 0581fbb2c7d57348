// How players come to their tickets.
#include "server/match/Matchmaker.h"

#include "protocol/protocol_matchmaker.h"
#include "runtime/stage/TemporaryFolder.h"
#include "server/calls/Call.h"
#include "server/storage/Tables.h"

#include <gtest/gtest.h>

namespace Quarrow::Local {

using namespace Protocol::MatchMaker;
using namespace std::chrono_literals;

namespace {

// Calls the endpoints of matchmaking as plain functions, without sockets. The matchmaker's time is
// a field that a test moves by hand.
class Matchmaking : public testing::Test {
protected:
    template <class Out, class In>
    Out Ask(std::string_view path, const In& request) {
        // Only the world, the matchmaker and the cups last from one question to the next. The path
        // must be one of MatchCalls, and Out the type of its record, because the cast checks
        // nothing.
        Call call{world, matchmaker, cups, &player};
        const Endpoints calls = MatchCalls();
        // The answer is a temporary, so its record is copied out before the statement ends.
        return *static_cast<const Out*>(
            std::ranges::find(calls, path, &Endpoint::path)->answer(call, &request).record.get());
    }
    MatchMakerStartResponse Start() {
        return Ask<MatchMakerStartResponse>("matchmaker/start", MatchMakerStartRequest());
    }
    MatchMakerSessionStatusResponse Status(const std::string& search) {
        return Ask<MatchMakerSessionStatusResponse>("matchmaker/sessionStatus", MatchMakerSessionStatusRequest(search));
    }

    Ticks now{};
    Matchmaker matchmaker{[this] { return now; }};
    Cups cups;
    Testing::TemporaryFolder folder;
    // The order of the fields matters: the folder must exist before the database opens its file
    // there, and the account needs the world. They are destroyed the other way round, so the
    // database goes before its folder.
    World world{[] { return Instant(); }, Configuration(CONTENT "/config.bin", ""),
                Database(folder.Path() / "vexa.db", Tables)};
    const Account& player = world.accounts.Add("device", NewAccount(world.configuration.Data(), {}));
};

} // namespace

TEST_F(Matchmaking, ASearchIsAnsweredAtTheFirstQuestionAfterIt) {
    EXPECT_EQ(Start().matchMakingStatus, MatchMakingStatus::TimeOut); // there is no game server
    matchmaker.OpenServer("10.0.0.5", 80);
    const MatchMakerStartResponse start = Start();
    EXPECT_EQ(start.matchMakingStatus, MatchMakingStatus::DescribePlacement);
    EXPECT_FALSE(start.matchMakerInfo);

    const MatchMakerSessionStatusResponse status = Status(start.placementId);
    ASSERT_EQ(status.matchMakingStatus, MatchMakingStatus::MatchFound);
    EXPECT_EQ(status.matchMakerInfo.value().ipAddress, "10.0.0.5");
    EXPECT_EQ(status.matchMakerInfo->port, 80);
    EXPECT_TRUE(status.matchMakerInfo->playerSessionId.starts_with("psess-"));
    const std::string& session = status.matchMakerInfo->gameSessionId;
    EXPECT_EQ(std::ranges::count(session, '/'), 2);
    // No hyphen may come before the last slash: "a/b/c-1" passes and "a-b/c/d" doesn't.
    EXPECT_GT(session.find('-'), session.rfind('/'));

    // A ticket belongs to the player who searched, so its id alone is no use to another player.
    EXPECT_FALSE(matchmaker.TicketOf("somebody else", start.placementId, world.configuration.SharedData()));
    Start(); // in place of the first search
    EXPECT_EQ(Status(start.placementId).matchMakingStatus, MatchMakingStatus::TimeOut);
}

TEST_F(Matchmaking, ATicketIsForTheOpenLobbyAndDoesNotLastForever) {
    matchmaker.OpenServer("127.0.0.1", 80);
    const std::string search = Start().placementId;
    const std::string first = Status(search).matchMakerInfo.value().gameSessionId;
    EXPECT_TRUE(matchmaker.ConfigOf(first));
    // The ticket isn't bound to one session. Once its lobby is closed, the same search leads to
    // the next one.
    matchmaker.CloseLobby(first);
    const std::string second = Status(search).matchMakerInfo.value().gameSessionId;
    EXPECT_NE(first, second);
    EXPECT_TRUE(matchmaker.ConfigOf(second));
    // The lifetime ends exactly at its limit: a ticket that is as old as ticketLifetime is already
    // gone.
    now += Matchmaker::ticketLifetime;
    EXPECT_EQ(Status(search).matchMakingStatus, MatchMakingStatus::TimeOut);

    const std::string oldest = Start().placementId;
    // With the oldest ticket these searches make one more than mostTickets. The clock stands still
    // meanwhile, so the oldest goes for want of room and not because of its age.
    for (std::size_t other = 0; other < Matchmaker::mostTickets; ++other)
        matchmaker.Search("player " + std::to_string(other), {});
    EXPECT_EQ(Status(oldest).matchMakingStatus, MatchMakingStatus::TimeOut);
}

} // namespace Quarrow::Local
