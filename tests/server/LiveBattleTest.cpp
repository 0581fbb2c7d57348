/*
 * Plays battles against a running server, which takes its time from a clock that the test moves.
 * Join signs in a new device, searches and gives the session it finds to Connect, which opens a
 * link, announces the player and waits until the server confirms it. From then on Pass drives the
 * battle: the clock moves on, each game says what its player does, and Listen hands the server's
 * messages back to the games.
 */
#include "tests/server/LiveBattleTest.h"

#include "config/RuleSets.h"
#include "runtime/stage/Eventually.h"
#include "server/Disk.h"

namespace Quarrow::Local {

using namespace Protocol::MatchMaker;
using RealTime::ClientMessage;
using Testing::Eventually;

LiveBattleTest::LiveBattleTest(int bots)
    : config(VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, ContentOf(CONTENT "/config.bin"))) {
    server.emplace(LocalServer::Settings{.folder = folder.Path(),
                                         .content = CONTENT,
                                         .now = [this] { return clock.Utc(); },
                                         .bots = bots,
                                         .elapsed = [this] { return clock.Monotonic(); }});
}

LiveBattleTest::Player& LiveBattleTest::Join(const std::string& name) {
    // This replaces the fixture's device, so calls made after Join are those of the newest player.
    // Connect keeps a copy for each Player.
    device = {"the-token-of-the-device-of-" + name};
    SignIn();
    Call("player/display/change", Protocol::PlayerDisplayChangeRequest(name));
    const auto search = Call<MatchMakerStartResponse>("matchmaker/start", MatchMakerStartRequest());
    const auto found = Call<MatchMakerSessionStatusResponse>("matchmaker/sessionStatus",
                                                             MatchMakerSessionStatusRequest(search.placementId));
    return Connect(found.matchMakerInfo.value(), "battle");
}

LiveBattleTest::Player& LiveBattleTest::Connect(const MatchMakerInfo& info, std::string_view ruleSet) {
    const auto rules = Config::CreateDravixData(config, ruleSet);
    // Each player has an allocation of its own, so references returned earlier stay valid when the
    // vector grows.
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
    // Listen returns nothing, so the comma lets each try take in new messages first and then look
    // for the event.
    EXPECT_TRUE(Eventually([&] { return Listen(), player.game.Has(ServerEventType::PlayerIsConnected); }));
    return player;
}

void LiveBattleTest::Listen() {
    for (const auto& player : players)
        for (const ServerMessage& message : player->link.Receive())
            player->game.Take(message, clock.Monotonic());
}

void LiveBattleTest::Pass() {
    clock.Advance(0.1);
    for (const auto& player : players) {
        auto events = player->game.Update(clock.Monotonic());
        events.emplace_back(ClientEventType::Ping, Config::DateTimeUTC(0), -1);
        player->link.Send(ClientMessage(std::move(events)));
        // Pongs of earlier passes are counted already, so the wait is for one more. Only Listen
        // raises the count, so even an answer that is quicker than this line isn't missed.
        const std::size_t before = player->game.Count(ServerEventType::Pong);
        ASSERT_TRUE(Eventually([&] { return Listen(), player->game.Count(ServerEventType::Pong) > before; }));
    }
}

void LiveBattleTest::PassUntil(const std::function<bool()>& condition) {
    // The condition is checked before each pass, so one that holds already costs no time. The
    // limit of 3000 passes moves the clock by 300 at most.
    for (int times = 0; !condition() && times < 3000; ++times)
        Pass();
    ASSERT_TRUE(condition());
}

} // namespace Quarrow::Local
