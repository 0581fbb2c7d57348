// Battles against the whole server, over its real sockets and with all of its threads at work.
#include "config/RuleSets.h"
#include "protocol/protocol_leaderboard.h"
#include "protocol/protocol_matchmaker.h"
#include "protocol/protocol_zentide.h"
#include "runtime/stage/Eventually.h"
#include "server/Disk.h"
#include "server/links/GameServer.h"
#include "tests/server/BattleTest.h"
#include "tests/server/ServerTest.h"
#include "tests/support/LinkClient.h"

namespace Quarrow::Local {

using namespace Protocol::Leaderboard;
using namespace Protocol::MatchMaker;
using namespace std::chrono_literals;
using RealTime::ClientMessage;
using Testing::Eventually;
using Testing::LinkClient;

namespace {

class LiveBattles : public ServerTest {
protected:
    struct Player {
        Player(const Device& device, std::shared_ptr<const Engine::DravixData> rules, int port)
            : device(device), game(device.gamerId, std::move(rules)), link(port) {}

        Device device;
        BattleClient game;
        LinkClient link;
    };

    LiveBattles() {
        server.emplace(LocalServer::Settings{.folder = folder.Path(),
                                             .content = CONTENT,
                                             .now = [this] { return clock.Utc(); },
                                             .bots = 0,
                                             .elapsed = [this] { return clock.Monotonic(); }});
    }

    Player& Join(const std::string& name) {
        device = {"the-token-of-the-device-of-" + name};
        SignIn();
        Call("player/display/change", Protocol::PlayerDisplayChangeRequest(name));
        const auto search = Call<MatchMakerStartResponse>("matchmaker/start", MatchMakerStartRequest());
        const auto found = Call<MatchMakerSessionStatusResponse>("matchmaker/sessionStatus",
                                                                 MatchMakerSessionStatusRequest(search.placementId));
        return Connect(found.matchMakerInfo.value(), "battle");
    }
    Player& Connect(const MatchMakerInfo& info, std::string_view ruleSet) {
        const auto rules = Config::CreateDravixData(config, ruleSet);
        Player& player = *players.emplace_back(std::make_unique<Player>(device, rules, info.port));
        RealTime::ClientMessagePayload connect(ClientEventType::PlayerConnect, Config::DateTimeUTC(0), -1);
        connect.playerConnectEventPayload = {device.gamerId,
                                             info.playerSessionId,
                                             std::string(Engine::DravixEngine::Hash),
                                             info.gameSessionId,
                                             RealTime::DeviceAnalyticsInfo(std::string("1.0"), std::string("android")),
                                             RealTime::PlayerAnalyticsInfo(std::string("instance"))};
        player.link.Send(ClientMessage({connect}));
        player.game.link.emplace();
        EXPECT_TRUE(Eventually([&] { return Listen(), player.game.Has(ServerEventType::PlayerIsConnected); }));
        return player;
    }

    void Listen() {
        for (const auto& player : players)
            for (const ServerMessage& message : player->link.Receive())
                player->game.Take(message, clock.Monotonic());
    }

    /// The clock stands still until the server has answered everybody.
    void Pass() {
        clock.Advance(0.1);
        for (const auto& player : players) {
            auto events = player->game.Update(clock.Monotonic());
            events.emplace_back(ClientEventType::Ping, Config::DateTimeUTC(0), -1);
            player->link.Send(ClientMessage(std::move(events)));
            const std::size_t before = player->game.Count(ServerEventType::Pong);
            ASSERT_TRUE(Eventually([&] { return Listen(), player->game.Count(ServerEventType::Pong) > before; }));
        }
    }
    void PassUntil(const std::function<bool()>& condition) {
        for (int times = 0; !condition() && times < 3000; ++times)
            Pass();
        ASSERT_TRUE(condition());
    }

    const Config::Data config = VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, ContentOf(CONTENT "/config.bin"));
    std::vector<std::unique_ptr<Player>> players;
};

} // namespace

TEST_F(LiveBattles, ResultsCountWhileOthersAreServed) {
    SignIn();
    std::atomic<bool> isOver = false;
    std::vector<std::jthread> visitors;
    for (int visitor = 0; visitor < 3; ++visitor)
        visitors.emplace_back([&, url = server->ServerUrl(), headers = CallHeaders(), visitor]() mutable {
            const std::pair<const char*, std::string> calls[] = {
                {"leaderboard/daily", VEXA::Encode(VEXA::Encoding::Tiny, LeaderboardFetchByGamerRequest("season", {}))},
                {"matchmaker/start", VEXA::Encode(VEXA::Encoding::Tiny, MatchMakerStartRequest())}};
            for (int times = 0; !isOver; ++times)
                for (const auto& [path, body] : calls) {
                    headers["RequestID"] = std::to_string(visitor) + "-" + std::to_string(times);
                    EXPECT_EQ(ReasonOf(Exchange(url + path, headers, body).value()), std::nullopt);
                }
        });

    Player &ada = Join("Ada"), &bo = Join("Bo"), &cy = Join("Cy");
    PassUntil([&] { return cy.game.engine.has_value(); });
    cy.game.givesUp = true;
    PassUntil([&] { return !cy.game.result.empty(); });
    bo.game.givesUp = true;
    PassUntil([&] { return !ada.game.result.empty() && !bo.game.result.empty(); });
    isOver = true;
    visitors.clear();

    using Result = std::vector<std::int64_t>;
    EXPECT_EQ(cy.game.result, (Result{2, 1, 0}));
    EXPECT_EQ(bo.game.result, (Result{1, 2, 1})); // Ada's three points come at the same time
    EXPECT_EQ(ada.game.result, (Result{0, 3, 0}));
    EXPECT_TRUE(ada.game.Has(ServerEventType::YouWin));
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

    EXPECT_TRUE(Eventually([&] { return server->Player().analyticsInfo->zentideGameCount == 1; }));
    EXPECT_EQ(server->Player().inboxMessages[0].prizeDrawId, "top-10");
    const LeaderboardFetchWinnersRequest latest(LeaderboardRequestType::LocalZentideLeaderboard);
    EXPECT_EQ(Call<LeaderboardFetchResponse>("leaderboard/fetchwinners", latest).requestedPlayerInfo.value().score,
              ada.game.engine->CurrentScore());
}

TEST_F(LiveBattles, TheServerEndsAtOnceInTheMidstOfABattle) {
    Join("Ada");
    Player& bo = Join("Bo");
    PassUntil([&] { return bo.game.engine && bo.game.engine->Step() > 100; });
    const auto start = std::chrono::steady_clock::now();
    server.reset();
    EXPECT_LT(std::chrono::steady_clock::now() - start, Contest::patience) << "it waits for no player";
    EXPECT_TRUE(Eventually([&] { return bo.link.socket.GetState() > Runtime::TcpSocket::State::Open; }));
}

} // namespace Quarrow::Local
