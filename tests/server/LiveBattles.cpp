// Battles against the whole server, over its real sockets and with all of its threads at work.
#include "protocol/protocol_leaderboard.h"
#include "protocol/protocol_zentide.h"
#include "runtime/stage/Eventually.h"
#include "server/links/GameServer.h"
#include "tests/server/LiveBattleTest.h"

namespace Quarrow::Local {

using namespace Protocol::Leaderboard;
using namespace Protocol::MatchMaker;
using Testing::Eventually;

using LiveBattles = LiveBattleTest;

TEST_F(LiveBattles, ResultsCountWhileOthersAreServed) {
    SignIn();
    std::atomic<bool> isOver = false;
    std::vector<std::jthread> visitors;
    // The headers are made here, on the test's thread, and copied into each visitor, because every
    // Join below changes the fixture's device while the visitors are calling.
    for (int visitor = 0; visitor < 3; ++visitor)
        visitors.emplace_back([&, url = server->ServerUrl(), headers = CallHeaders(), visitor]() mutable {
            const std::pair<const char*, std::string> calls[] = {
                {"leaderboard/daily", VEXA::Encode(VEXA::Encoding::Tiny, LeaderboardFetchByGamerRequest("season", {}))},
                {"matchmaker/start", VEXA::Encode(VEXA::Encoding::Tiny, MatchMakerStartRequest())}};
            for (int times = 0; !isOver; ++times)
                for (const auto& [path, body] : calls) {
                    // Visitor 2 sends "2-7" in its eighth round. Both calls of a round share the
                    // number, while no two visitors or rounds do.
                    headers["RequestID"] = std::to_string(visitor) + "-" + std::to_string(times);
                    EXPECT_EQ(ReasonOf(Exchange(url + path, headers, body).value()), std::nullopt);
                }
        });

    Player &ada = Join("Ada"), &bo = Join("Bo"), &cy = Join("Cy");
    PassUntil([&] { return cy.game.engine.has_value(); });
    // The order of giving up decides the results below: Cy leaves first and gets a result while
    // the others still play, then Bo leaves, and Ada remains. Their first numbers are therefore 2,
    // 1 and 0.
    cy.game.givesUp = true;
    PassUntil([&] { return !cy.game.result.empty(); });
    bo.game.givesUp = true;
    PassUntil([&] { return !ada.game.result.empty() && !bo.game.result.empty(); });
    // Clearing the vector joins the threads, and they run until they see this flag, so it must be
    // set first.
    isOver = true;
    visitors.clear();

    using Result = std::vector<std::int64_t>;
    EXPECT_EQ(cy.game.result, (Result{2, 1, 0}));
    EXPECT_EQ(bo.game.result, (Result{1, 2, 1})); // Ada's three points come at the same time
    EXPECT_EQ(ada.game.result, (Result{0, 3, 0}));
    EXPECT_TRUE(ada.game.Has(ServerEventType::YouWin));
    // The server's record must agree with the score that the client's own engine has reached.
    EXPECT_EQ(server->Player(bo.device.gamerId).analyticsInfo->previousVantorGameScore, bo.game.engine->CurrentScore());
}

TEST_F(LiveBattles, ACupIsWonWhileItsChannelAndItsBoardAreRead) {
    SignIn();
    clock.Advance(50);
    const auto found =
        Call<MatchMakerStartResponse>("zentide/match", Protocol::Zentide::ZentideMatchRequest("quick-cup"));
    const MatchMakerZentideInfo& info = found.matchMakerZentideInfo.value();
    std::atomic<bool> isOver = false;
    LeaderboardFetchWinnersRequest board(LeaderboardRequestType::GivenLeaderbordEventId);
    board.leaderboardEventId = info.globalLeaderboardId;
    // The thread uses the board, the match info and the flag by reference. They are declared
    // before it and it is joined before the test ends, so they outlive it. The board is asked for
    // again and again while the battle that changes it goes on.
    std::jthread reader([&, url = server->ServerUrl(), headers = CallHeaders(), news = server->ChannelUrl()]() mutable {
        const Headers keys{{"Subscribe-Key", server->SubscribeKey()}, {"Authorization", info.pubNubAuthKey}};
        for (int times = 0; !isOver; ++times) {
            headers["RequestID"] = std::to_string(times);
            EXPECT_EQ(Exchange(news + info.pubNubChannel + "/1", keys).value().status, 200);
            EXPECT_EQ(Exchange(url + "leaderboard/fetchwinners", headers, VEXA::Encode(VEXA::Encoding::Tiny, board))
                          .value()
                          .status,
                      200);
        }
    });
    Player& ada = Connect(found.matchMakerInfo.value(), "three-gates");
    PassUntil([&] { return ada.game.Has(ServerEventType::YouWin); });
    isOver = true;
    reader.join();

    // The message about the win can reach the client before the account counts the game, so this
    // is waited for. The checks after it look only once.
    EXPECT_TRUE(Eventually([&] { return server->Player().analyticsInfo->zentideGameCount == 1; }));
    EXPECT_EQ(server->Player().inboxMessages[0].prizeDrawId, "top-10");
    // Unlike the reader, this request names no board by its id, and still has to find the player's
    // score there.
    const LeaderboardFetchWinnersRequest latest(LeaderboardRequestType::LocalZentideLeaderboard);
    EXPECT_EQ(Call<LeaderboardFetchResponse>("leaderboard/fetchwinners", latest).requestedPlayerInfo.value().score,
              ada.game.engine->CurrentScore());
}

TEST_F(LiveBattles, TheServerEndsAtOnceInTheMidstOfABattle) {
    Join("Ada");
    Player& bo = Join("Bo");
    // The engine is empty until the battle starts, so it is tested before its step is read.
    PassUntil([&] { return bo.game.engine && bo.game.engine->Step() > 100; });
    const auto start = std::chrono::steady_clock::now();
    server.reset();
    // Real time is measured here, since the test's own clock stands still while the server ends.
    EXPECT_LT(std::chrono::steady_clock::now() - start, Contest::patience) << "it waits for no player";
    // States are compared by their order: those after Open mean that the link is closing or
    // closed. The client may notice this a little later than the server ends.
    EXPECT_TRUE(Eventually([&] { return bo.link.socket.GetState() > Runtime::TcpSocket::State::Open; }));
}

} // namespace Quarrow::Local
