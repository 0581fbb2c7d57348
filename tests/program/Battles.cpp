// Battles from home through the lobby to the result and back, with links that hold and links that break.
#include "runtime/device/TcpSocket.h"
#include "tests/program/BattleTest.h"

#include <random>
#include <set>

namespace Quarrow::Vexa {
namespace {

using Local::GameServer;

TEST_F(BattleTest, OneIsLostAndOneIsWonAndTheSeasonCountsBoth) {
    server.AddPlayer("Ada", 50);
    const auto seasonCard = [this] {
        PlayUntilShown(home);
        const Words texts = Texts();
        const auto own = std::ranges::find(texts, "You");
        return Words(own - 1, own + 2);
    };
    EnterLobby();
    AwaitStart();
    while (IsPlaying())
        keyboard.Press(Key::Space);
    EXPECT_EQ(ReadResult(blockout), (Words{"100", "1", "Place 2"}));
    EXPECT_EQ(game->moments, replay->moments);
    Press("Done");
    EXPECT_EQ(seasonCard(), (Words{"2", "You", "1"}));

    EnterLobby();
    AwaitStart();
    PlayToTheEnd();
    EXPECT_EQ(ReadResult(victory), (Words{"1", "101", "Place 1"}));
    // The server doesn't wait for what the winner does until the verdict arrives.
    ASSERT_NEAR(double(game->moments.size()), double(replay->moments.size()), 3);
    game->moments.resize(replay->moments.size());
    EXPECT_EQ(game->moments, replay->moments);
    Press("Done");
    EXPECT_EQ(seasonCard(), (Words{"1", "You", "101"}));
}

TEST_F(BattleTest, AHundredBrokenLinksCostNothing) {
    std::mt19937 random(1);
    const auto draw = [&](int from, int to) { return std::uniform_int_distribution(from, to)(random); };
    GameServer& wire = server.GameServer();
    std::optional<Engine::ScriptedPlayer> player;
    std::set<int> links; // by the client's ports
    const auto play = [&](int frames) {
        for (; frames > 0; --frames) {
            if (player)
                player->Act();
            Frame(longFrame);
            for (const auto& [port, traffic] : TcpSocket::OpenConnections())
                links.insert(port);
        }
    };
    const auto breakLink = [&] {
        using enum GameServer::Direction;
        if (const int way = draw(0, 9); way > 2) {
            wire.CutLinksAfter(std::size_t(draw(1, 300)), way > 6 ? FromClients : ToClients);
        } else if (way > 0) {
            wire.CutLinks();
        } else { // with so much to be sent again that the next one breaks before the end
            wire.SetMuted(true);
            play(30);
            wire.CutLinks();
            wire.SetMuted(false);
            play(3);
            wire.CutLinks();
        }
    };

    EnterLobby();
    while (!IsPlaying()) {
        breakLink();
        play(draw(1, 9));
    }
    EXPECT_GT(links.size(), 5u);
    player.emplace(AwaitStart());
    while (links.size() < 100 && IsPlaying()) {
        breakLink();
        play(draw(1, 9));
    }
    player->givesUp = true;
    while (IsPlaying()) { // with the last input while the link is being restored
        wire.CutLinks();
        Frame(longFrame);
        play(1);
    }
    EXPECT_GE(links.size(), 100u);
    EXPECT_NE(ReadResult(blockout).at(0), "0");
    EXPECT_EQ(game->moments, replay->moments);
}

} // namespace
} // namespace Quarrow::Vexa
