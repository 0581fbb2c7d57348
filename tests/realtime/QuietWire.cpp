// Time stands still while anything is on its way between the game and its server, so nobody times out by chance.
#include "server/links/GameServer.h"
#include "tests/support/LinkClient.h"
#include "tests/support/LinkEcho.h"
#include "tests/support/StageTest.h"

#include <deque>

namespace Quarrow::Testing {
namespace {

using Local::GameServer;
using Runtime::TcpSocket;
using namespace VEXA::Protocol::RealTime;
using namespace std::chrono_literals;

// Client and server share this limit, so a silence that one side notices is long enough for the
// other too.
constexpr Ticks longestSilence = 3s;

/// Closes the links of clients that keep silent.
struct StrictEcho : LinkEcho {
    explicit StrictEcho(const ScriptedClock& clock) : clock(clock) {}

    void Receive(LinkId link, const ClientMessage& message) override {
        LinkEcho::Receive(link, message);
        // A link enters the list with its first message. One that has said nothing yet is not
        // timed.
        heard[link] = clock.Monotonic();
    }
    void Lose(LinkId link) override { heard.erase(link); }
    void Tick() override {
        // A late link is told to close and leaves the list in the same pass, so it is counted
        // once.
        std::erase_if(heard, [&](const auto& entry) {
            const bool isLate = clock.Monotonic() - entry.second > longestSilence;
            if (isLate)
                Say({{entry.first}, {}, true});
            late += isLate;
            return isLate;
        });
    }

    const ScriptedClock& clock;
    std::map<LinkId, Ticks> heard;
    int late = 0;
};

/// Pings every second, and connects again when the link is broken or silent.
struct Player {
    Player(const ScriptedClock& clock, const GameServer& server) : clock(clock), server(server) {}

    void Update() {
        const Ticks now = clock.Monotonic();
        // States after Open mean that the link is closing or closed. A link still connecting is
        // left alone, but the limit of silence runs for it too, from the moment it was made.
        if (!link || link->socket.GetState() > TcpSocket::State::Open || now - heard > longestSilence) {
            // Counts a time-out only if the link was still open; a link that was cut doesn't
            // count. This has to come before emplace, which replaces the old link.
            late += link && link->socket.GetState() == TcpSocket::State::Open;
            ++connections;
            link.emplace(server.Port());
            heard = now;
            // Backdated by a second, so that the first ping goes out in this same update.
            pinged = now - 1s;
        }
        for (const ServerMessage& message : link->Receive()) {
            // answered is kept when the player connects again, so the numbers have to grow over
            // links as well.
            EXPECT_GT(message.correlativeId, answered);
            answered = message.correlativeId.value();
            heard = now;
        }
        if (now - pinged >= 1s) {
            ClientMessage ping({ClientMessagePayload(ClientEventType::Ping, VEXA::Config::DateTimeUTC(0), -1)});
            ping.correlativeId = ++pings;
            link->Send(ping);
            pinged = now;
        }
    }

    const ScriptedClock& clock;
    const GameServer& server;
    std::optional<LinkClient> link;
    Ticks heard{}, pinged{};
    int connections = 0, late = 0, pings = 0, answered = 0;
};

struct QuietWire : StageTest {
    StrictEcho matches{clock};
    // Declared after matches, which it refers to, so it is built later and destroyed earlier.
    GameServer server{"127.0.0.1", 0, [this] { return clock.Monotonic(); }, matches};
    std::deque<Player> players;

    QuietWire() {
        // The wire is quiet when no socket is still connecting and the server agrees with the
        // number of open connections on the client side.
        isWireQuiet = [this] {
            return !TcpSocket::IsAnyConnecting() && server.IsQuietWith(TcpSocket::OpenConnections());
        };
        for (int i = 0; i < 3; ++i)
            players.emplace_back(clock, server);
    }
    void PlaySeconds(int seconds) {
        for (int frame = 0; frame < seconds * 20; ++frame) {
            Frame(0.05);
            for (Player& player : players)
                player.Update();
        }
    }
    void ExpectEach(int connections, int late) {
        for (const Player& player : players) {
            EXPECT_EQ(player.connections, connections);
            EXPECT_EQ(player.late, late);
            // The answer to the last ping may still be due; a larger gap means that answers are
            // missing.
            EXPECT_GE(player.answered, player.pings - 1);
        }
    }
};

TEST_F(QuietWire, AnHourPassesWithoutAChanceTimeOut) {
    // Five rounds of 12 minutes, each with three cuts, give the 1 + 3 * 5 = 16 connections
    // expected below. The muted second is shorter than the limit of 3, so it must cost no
    // connection.
    for (int minutes = 0; minutes < 60; minutes += 12) {
        PlaySeconds(60);
        server.CutLinks();
        PlaySeconds(60);
        server.CutLinksAfter(1 + minutes, GameServer::Direction::FromClients);
        PlaySeconds(60);
        server.CutLinksAfter(1 + minutes, GameServer::Direction::ToClients);
        PlaySeconds(8 * 60);
        server.SetMuted(true);
        PlaySeconds(1);
        server.SetMuted(false);
        PlaySeconds(59);
    }
    ExpectEach(1 + 3 * 5, 0);
    EXPECT_EQ(matches.late, 0);
}

TEST_F(QuietWire, BothSidesNoticeARealSilence) {
    PlaySeconds(10);
    server.SetMuted(true);
    PlaySeconds(10);
    server.SetMuted(false);
    PlaySeconds(10);
    // In 10 muted seconds a player gives up after about 3, 6 and 9 seconds, which makes three late
    // links and a fourth that lives on.
    ExpectEach(4, 3);
    // This is the sum over the three players, one late link for each. The links made in the
    // silence were not yet heard, so they add nothing.
    EXPECT_EQ(matches.late, 3);
}

} // namespace
} // namespace Quarrow::Testing
