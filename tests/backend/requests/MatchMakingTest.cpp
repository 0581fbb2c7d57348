// The search for a game server: what the client asks, and the one answer that the caller gets.
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "runtime/core/Time.h"
#include "tests/support/game/BackendTest.h"

namespace Quarrow::Testing {
namespace {

using namespace Vexa;
using namespace Protocol::MatchMaker;
using Local::Fault;
using Server::MatchMakingError;

// Feeds prepared answers to the local server, runs a search and compares the strings that its
// callbacks leave in outcomes. Started and Polled build the answers to the start call and to the
// status call, and Answer encodes them as reply bodies. A find leaves the session id of this seat,
// "psess-1", and an error leaves its number as text, so one list shows which callback ran and how
// often.
const MatchMakerInfo seat("m1", "127.0.0.1", 4000, "a/b/c-d", "psess-1");

template <class Reply>
Fault Answer(Reply record) {
    return Fault::Body(VEXA::Encode(VEXA::Encoding::Tiny, record, Profile::Player()));
}

// MatchFound brings the seat along here, so the row that needs a find without one calls Answer
// itself.
Fault Started(MatchMakingStatus status, std::string placementId = "") {
    MatchMakerStartResponse reply(status);
    if (status == MatchMakingStatus::MatchFound)
        reply.matchMakerInfo = seat;
    reply.placementId = placementId;
    return Answer(reply);
}

Fault Polled(MatchMakingStatus status, bool withSeat = true) {
    MatchMakerSessionStatusResponse reply(status);
    if (status == MatchMakingStatus::MatchFound && withSeat)
        reply.matchMakerInfo = seat;
    return Answer(reply);
}

class MatchMakingTest : public BackendTest {
protected:
    void SetUp() override { StartIdle(); }

    void Search() {
        Connection().RequestVantorMatchMaking(
            [this](const MatchMakerInfo& info) { outcomes.push_back(info.playerSessionId); },
            [this](MatchMakingError error) { outcomes.push_back(std::to_string(int(error))); });
    }
    std::string OutcomeOf(MatchMakingError error) { return std::to_string(int(error)); }

    Strings outcomes;
};

TEST_F(MatchMakingTest, EverySearchEndsInOneCallback) {
    using enum MatchMakingStatus;
    using enum MatchMakingError;
    const Fault ban = Fault::Refusal(Protocol::ErrorReason::PlayerBanned);
    const Fault pending = Started(DescribePlacement, "p1");
    const std::string found = "psess-1";
    // A row holds the answers to successive start calls, those to successive status calls, and the
    // single outcome. A status can mean different things in the two lists: StopPlacement as a
    // start answer leads to another start, but as a poll answer it ends the search with
    // AlreadyStarted. Likewise a ban is told as PlayerBanned when the start call meets it, and as
    // RealtimeConnectionFailed when a poll does.
    const struct {
        const char* name;
        std::vector<Fault> starts, polls;
        std::string outcome;
    } cases[] = {
        {"found at once", {Started(MatchFound)}, {}, found},
        {"banned", {ban}, {}, OutcomeOf(PlayerBanned)},
        {"too late", {Started(TimeOut)}, {}, OutcomeOf(AlreadyStarted)},
        {"wrong place", {Started(LocationError, "p1")}, {}, OutcomeOf(LocationChanged)},
        {"found without a seat",
         {Answer(MatchMakerStartResponse(MatchFound))},
         {},
         OutcomeOf(RealtimeConnectionFailed)},
        {"no placement", {Started(DescribePlacement), Started(StopPlacement, "p0"), Started(MatchFound)}, {}, found},
        {"found later", {pending}, {Polled(DescribePlacement), Polled(StartPlacement), Polled(MatchFound)}, found},
        {"stopped later", {pending}, {Polled(StopPlacement)}, OutcomeOf(AlreadyStarted)},
        {"too late later", {pending}, {Polled(TimeOut)}, OutcomeOf(AlreadyStarted)},
        {"wrong place later", {pending}, {Polled(LocationError)}, OutcomeOf(LocationChanged)},
        {"refused later", {pending}, {ban}, OutcomeOf(RealtimeConnectionFailed)},
        {"unknown status", {pending}, {Polled(MatchMakingStatus{77})}, OutcomeOf(RealtimeConnectionFailed)},
        {"later without a seat", {pending}, {Polled(MatchFound, false)}, OutcomeOf(RealtimeConnectionFailed)},
    };
    for (const auto& [name, starts, polls, outcome] : cases) {
        SCOPED_TRACE(name);
        // The counts below are per row, so the requests of the row before must not stay in the
        // record.
        server.RecordRequests();
        outcomes.clear();
        // Good for one call each, the faults are used up in the order in which they were injected.
        for (const Fault& start : starts)
            server.Inject(start, {"matchmaker/start", 1});
        for (const Fault& poll : polls)
            server.Inject(poll, {"matchmaker/sessionStatus", 1});
        const double begin = Time::RealNow();
        Search();
        PlayUntil([&] { return !outcomes.empty(); });
        // Starts lie at least one second apart and polls two: "found later" has one start and
        // three polls, so 1.0 * 0 + 2.0 * 2 = 4 seconds. The max keeps an unsigned 0 - 1 from
        // wrapping in rows without polls.
        EXPECT_GE(Time::RealNow() - begin,
                  1.0 * double(starts.size() - 1) + 2.0 * double(std::max<std::size_t>(polls.size(), 1) - 1));
        // Longer than either gap, so a second callback or a needless request would show in the
        // checks below.
        Wait(3);
        EXPECT_EQ(outcomes, Strings{outcome});
        EXPECT_EQ(server.Requests("matchmaker/start").size(), starts.size());
        const auto asked = server.Requests("matchmaker/sessionStatus");
        EXPECT_EQ(asked.size(), polls.size());
        for (const auto& request : asked)
            EXPECT_EQ(VEXA::Decode<MatchMakerSessionStatusRequest>(VEXA::Encoding::Tiny, request.body).placementId,
                      "p1");
    }
}

TEST_F(MatchMakingTest, ANewSearchTakesThePlaceOfTheOneBefore) {
    server.Inject(Started(MatchMakingStatus::DescribePlacement, "p1"), {"matchmaker/start", 1});
    server.Inject(Started(MatchMakingStatus::MatchFound), {"matchmaker/start", 1});
    Search();
    // Lets the first search get its answer, which would send it polling for p1; the second search
    // then takes the other fault.
    Wait(1);
    Search();
    // Spans two poll gaps, in which the first search would poll and report if it still ran.
    Wait(5);
    EXPECT_EQ(outcomes, Strings{"psess-1"});
}

TEST_F(MatchMakingTest, ATournamentSendsItsEventAndHearsOfItsLobbyFirst) {
    MatchMakerStartResponse reply(MatchMakingStatus::MatchFound);
    reply.matchMakerInfo = seat;
    const Protocol::Common::ZentidePubSubMessage first{Protocol::Common::ZentideCounters()};
    reply.matchMakerZentideInfo = MatchMakerZentideInfo("g", "l", "c", "", first);
    server.Inject(Answer(reply), {"zentide/match", 1});
    Connection().OnZentideMatchInfo.Add(
        [&](const MatchMakerZentideInfo& info) { outcomes.push_back(info.pubNubChannel); });
    // Both callbacks write into one list, so its order shows that the channel was told before the
    // find.
    Connection().RequestZentideMatchMaking("z1", {}, [&](const MatchMakerInfo&) { outcomes.push_back("found"); }, {});
    PlayUntil([&] { return outcomes.size() == 2; });
    EXPECT_EQ(outcomes, (Strings{"c", "found"}));
    const auto sent = VEXA::Decode<Protocol::Zentide::ZentideMatchRequest>(VEXA::Encoding::Tiny,
                                                                           server.Requests("zentide/match").at(0).body);
    EXPECT_EQ(sent.zentideEventId, "z1");
    EXPECT_FALSE(sent.location);
}

} // namespace
} // namespace Quarrow::Testing
