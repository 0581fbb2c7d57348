/*
 * Runs the server for the players' links on a port of this machine and talks to it over real
 * sockets. Framed messages go through it to an echo, which answers with the same number, records
 * what came and which links were lost, and can say things unasked. Deadlines follow the scripted
 * clock, which moves only when a test advances it, while bytes need real time, for which
 * Eventually waits. So after an advance the tests let the server catch up before they look at a
 * link.
 */
#include "server/links/GameServer.h"

#include "base/Exception.h"
#include "runtime/stage/Eventually.h"
#include "runtime/stage/ScriptedClock.h"
#include "tests/support/LinkClient.h"
#include "tests/support/LinkEcho.h"

#include <boost/asio/ip/tcp.hpp>
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <random>
#include <ranges>

namespace Quarrow::Local {
namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using namespace RealTime;
using Runtime::TcpSocket;
using Testing::Eventually;
using Testing::LinkClient;
using Testing::LinkEcho;

ClientMessage Numbered(int number, std::string text = "") {
    ClientMessagePayload payload(ClientEventType::PlayerReconnect, VEXA::Config::DateTimeUTC(0), -1);
    payload.PlayerReconnectEventPayload.emplace(std::move(text));
    ClientMessage message({payload});
    message.correlativeId = number;
    return message;
}

/// A message whose body has exactly this size.
std::string BodyOf(std::size_t size) {
    // The first try shows how many bytes come on top of the text, and the second text is shorter
    // by that much. If 100 characters gave 130 bytes, 70 are used. The size must exceed that
    // surplus, and both lengths must be encoded in equally many bytes.
    const std::string body = Encode(VEXA::Encoding::Compact, Numbered(7, std::string(size, 'x')));
    return Encode(VEXA::Encoding::Compact, Numbered(7, std::string(2 * size - body.size(), 'x')));
}

struct GameServerTest : testing::Test {
    asio::io_context context;
    Testing::ScriptedClock clock;
    LinkEcho matches;
    // Declared last, so that it is destroyed before the clock and the echo, which it uses to the
    // end. Port 0 lets the system choose a free one.
    std::optional<GameServer> server{std::in_place, "127.0.0.1", 0, [this] { return clock.Monotonic(); }, matches};

    /// Waits for as many answers.
    static std::vector<int> Answers(LinkClient& client, std::size_t count) {
        std::vector<int> numbers;
        Eventually([&] {
            // Asked before receiving, so that what arrived before the end is still collected in
            // this last round.
            const bool isLastTime = IsOver(client);
            for (const ServerMessage& message : client.Receive())
                numbers.push_back(message.correlativeId.value_or(-1));
            return numbers.size() >= count || isLastTime;
        });
        return numbers;
    }
    // Relies on the order of the states: those behind Open, such as Closed and Unreachable, are
    // ends.
    static bool IsOver(const LinkClient& client) { return client.socket.GetState() > TcpSocket::State::Open; }
    static bool Ends(const LinkClient& client) {
        return Eventually([&] { return IsOver(client); });
    }
    /// Whether the server still serves this client.
    static bool IsServed(LinkClient& client) {
        // Answers to earlier messages must have been read, or they would mix with the 99.
        client.Send(Numbered(99));
        return Answers(client, 1) == std::vector{99};
    }
    /// One that has spoken, but reads nothing.
    tcp::socket DeafClient() {
        // The small buffer is set before connecting, so that the server's bytes soon have nowhere
        // to go. Waiting for the echo makes sure that the link is known before the test goes on.
        tcp::socket client(context, tcp::v4());
        client.set_option(tcp::socket::receive_buffer_size(4096));
        client.connect({asio::ip::address_v4::loopback(), std::uint16_t(server->Port())});
        const std::size_t before = matches.Received().size();
        client.send(asio::buffer(VEXA::Framed(BodyOf(100))));
        EXPECT_TRUE(Eventually([&] { return matches.Received().size() > before; }));
        return client;
    }
    /// Lets the clock stand still until everybody has heard everything.
    void Settle() {
        EXPECT_TRUE(Eventually(
            [&] { return !TcpSocket::IsAnyConnecting() && server->IsQuietWith(TcpSocket::OpenConnections()); }));
    }
    /// In steps that the server doesn't take for a standstill of its own.
    void Pass(double seconds) {
        // Pass(2.5) advances by 1, 1 and 0.5 seconds and waits after each step.
        for (; seconds > 0; --seconds) {
            clock.Advance(std::min(seconds, 1.0));
            Settle();
        }
    }
    /// Lets time pass while somebody else neither reads nor goes, so that nothing settles.
    void PassWith(LinkClient& client, int seconds) {
        for (; seconds > 0; --seconds) {
            clock.Advance(1);
            EXPECT_TRUE(IsServed(client));
        }
    }
};

TEST_F(GameServerTest, CutsTheStreamIntoMessages) {
    LinkClient client(server->Port());
    std::string stream;
    for (int number = 0; number < 50; ++number)
        stream += VEXA::Framed(Encode(VEXA::Encoding::Compact, Numbered(number, std::string(number * 9, 'x'))));
    client.socket.Send(stream);
    std::vector<int> all(50);
    std::iota(all.begin(), all.end(), 0);
    EXPECT_EQ(Answers(client, 50), all);

    // Now single bytes, so that both lengths and bodies arrive in pieces.
    for (const char byte : stream.substr(0, 400))
        client.socket.Send(std::string(1, byte));
    client.socket.Send(stream.substr(400));
    EXPECT_EQ(Answers(client, 50), all);

    const std::string longest = BodyOf(65'535);
    ASSERT_EQ(longest.size(), 65'535u);
    client.socket.Send(VEXA::Framed(longest));
    EXPECT_EQ(Answers(client, 1), std::vector{7});
    EXPECT_EQ(matches.Received().size(), 101u);
}

TEST_F(GameServerTest, GarbageEndsNobodysLinkButItsOwn) {
    LinkClient honest(server->Port());
    ASSERT_TRUE(IsServed(honest));

    // Two bytes of length precede each body; the first entry says 0. In the request, GE is taken
    // for a length, about 18,000 in either byte order, so 20,000 letters are enough to fill the
    // message.
    std::vector<std::string> garbage{
        std::string(2, '\0'),
        VEXA::Framed("x"),
        VEXA::Framed(std::string(65'535, '\xFF')),
        VEXA::Framed(std::string("\x29\xFC\xFF\xFF\xFF\x0F", 6)), // a list of two thousand million messages
        "GET / HTTP/1.1\r\nHost: " + std::string(20'000, 'h') + "\r\n\r\n",
    };
    // This reference is good only until the vector grows again, so the string is completed first.
    // 35 messages take it past 2 MiB.
    std::string& flood = garbage.emplace_back(); // of perfect messages
    while (flood.size() < 2 << 20)
        flood += VEXA::Framed(BodyOf(60'000));
    std::mt19937 random(1);
    for (int i = 0; i < 100; ++i) {
        std::string noise(1 + random() % 300, '\0');
        std::ranges::generate(noise, [&] { return char(random()); });
        garbage.push_back(VEXA::Framed(noise));
        // Changes one of the first 60 bytes of the body and leaves the two of the length alone.
        garbage.push_back(VEXA::Framed(BodyOf(300)).replace(2 + random() % 60, 1, noise.substr(0, 1)));
    }
    for (const std::string& bytes : garbage) {
        LinkClient client(server->Port());
        client.socket.Send(bytes);
        client.socket.Send(std::string(2, '\0')); // in case that it was a message by chance
        EXPECT_TRUE(Ends(client)) << testing::PrintToString(bytes.substr(0, 100));
    }
    EXPECT_TRUE(IsServed(honest));
    EXPECT_TRUE(Eventually([&] { return matches.Lost().size() == garbage.size(); }));
    for (const auto& [link, times] : matches.Lost())
        EXPECT_EQ(times, 1);
    honest.socket.Send(VEXA::Framed(BodyOf(100)).substr(0, 50)); // and goes in the middle of a message
    server.reset();
    EXPECT_EQ(matches.Lost().size(), garbage.size() + 1);
}

TEST_F(GameServerTest, PatienceHasAnEnd) {
    LinkClient silent(server->Port()), trickling(server->Port()), player(server->Port()), half(server->Port());
    player.Send(Numbered(1));
    half.Send(Numbered(2));
    half.socket.Send("\x01");
    Settle();
    trickling.socket.Send(VEXA::Framed(BodyOf(1000)).substr(0, 500));
    // Neither silent nor trickling has sent a whole message. At 7.5 seconds both are still there,
    // at 8.5 both are gone: the byte sent at 7 buys no time.
    Pass(7);
    trickling.socket.Send("x");
    Pass(0.5);
    EXPECT_FALSE(IsOver(silent) || IsOver(trickling));
    Pass(1);
    EXPECT_TRUE(IsOver(silent) && IsOver(trickling));
    // The player says something whole every 29 seconds and stays, while half sends single bytes of
    // a message that never gets complete, which doesn't count. After the player's last message, 29
    // + 3 = 32 seconds are too many.
    for (int times = 0; times < 3; ++times) {
        player.Send(Numbered(times));
        half.socket.Send("x");
        Pass(29);
    }
    EXPECT_FALSE(IsOver(player));
    EXPECT_TRUE(IsOver(half));
    Pass(3);
    EXPECT_TRUE(IsOver(player));
}

TEST_F(GameServerTest, NobodyIsSilentWhileTheServerSleeps) {
    LinkClient player(server->Port()), silent(server->Port());
    player.Send(Numbered(1));
    Settle();
    // One leap, unlike the steps of Pass, looks like a standstill of the server itself, so nobody
    // is blamed for it. Afterwards, 9 seconds in steps do end the silent link.
    clock.Advance(100);
    Settle();
    EXPECT_FALSE(IsOver(player) || IsOver(silent));
    Pass(9);
    EXPECT_TRUE(IsOver(silent));
}

TEST_F(GameServerTest, WhoeverDoesNotReadIsCutOff) {
    LinkClient player(server->Port());
    ASSERT_TRUE(IsServed(player));
    // The links are numbered from 1 in the order they come: player, full, stuck.
    const auto wasLost = [&](int link) { return matches.Lost().contains(LinkId(link)); };
    Outgoing news = LinkEcho::Pong({LinkId{1}, LinkId{2}}, 5);
    news.message->error.emplace(RealTimeErrorReason::Other, std::string(16'000, 'n'));

    const tcp::socket full = DeafClient();
    // The messages of 16,000 bytes pile up until they are too many for the link that isn't read.
    // The player reads each and must not suffer.
    for (int said = 0; said < 100 && !wasLost(2); ++said) {
        matches.Say(news);
        EXPECT_EQ(Answers(player, 1), std::vector{5});
    }
    EXPECT_TRUE(wasLost(2));

    const tcp::socket stuck = DeafClient();
    news.links.push_back(LinkId{3});
    // 18 messages are too few for that limit. This time the link ends because nothing moves on it
    // for 11 seconds.
    for (int said = 0; said < 18; ++said) {
        matches.Say(news);
        EXPECT_EQ(Answers(player, 1), std::vector{5});
    }
    EXPECT_FALSE(wasLost(3));
    PassWith(player, 11);
    EXPECT_TRUE(wasLost(3));
}

TEST_F(GameServerTest, TheLastWordsComeBeforeTheEnd) {
    LinkClient client(server->Port());
    ASSERT_TRUE(IsServed(client));
    std::vector<int> words(100);
    std::iota(words.begin(), words.end(), 0);
    // The last word also ends the link, so the 1000 after it must not arrive. Asking for 1000
    // answers makes Answers wait for that end.
    for (const int word : words)
        matches.Say(LinkEcho::Pong({LinkId{1}}, word, word == words.back()));
    matches.Say(LinkEcho::Pong({LinkId{1}}, 1000));
    EXPECT_EQ(Answers(client, 1000), words);
    EXPECT_EQ(client.socket.GetState(), TcpSocket::State::Closed);

    tcp::socket lingering = DeafClient();
    LinkClient other(server->Port());
    matches.Say(LinkEcho::Pong({LinkId{2}}, 1, true));
    EXPECT_TRUE(IsServed(other));
    lingering.send(asio::buffer("\0\0 and other garbage, which nobody reads any more", 50));
    // The client doesn't close its side, so the server waits between 7 and 9 seconds before it
    // drops the link. What comes meanwhile is ignored: the echo has just the first message.
    PassWith(other, 7);
    EXPECT_FALSE(matches.Lost().contains(LinkId{2}));
    PassWith(other, 2);
    EXPECT_TRUE(matches.Lost().contains(LinkId{2}));
    EXPECT_EQ(std::ranges::count(matches.Received(), LinkId{2}, &std::pair<LinkId, std::int32_t>::first), 1);
}

TEST_F(GameServerTest, WhatClientsCanNotReceiveIsNotSent) {
    LinkClient client(server->Port());
    ASSERT_TRUE(IsServed(client));
    Outgoing out = LinkEcho::Pong({LinkId{1}}, 1);
    // The error takes 7 bytes besides its text. A message of 16,384 bytes still gets through; one
    // more byte and it is dropped, but the link lives on.
    const std::size_t rest = 16'384 - Encode(VEXA::Encoding::Compact, *out.message).size();
    for (const std::size_t excess : {0, 1}) {
        out.message->error.emplace(RealTimeErrorReason::Other, std::string(rest - 7 + excess, 'n'));
        EXPECT_EQ(Encode(VEXA::Encoding::Compact, *out.message).size(), 16'384 + excess);
        matches.Say(out);
    }
    matches.Say(LinkEcho::Pong({LinkId{1}}, 2));
    EXPECT_EQ(Answers(client, 2), (std::vector{1, 2}));
}

TEST_F(GameServerTest, KeepsItsPortAndItsLinksWhileItDoesNotListen) {
    const int port = server->Port();
    LinkClient old(port);
    ASSERT_TRUE(IsServed(old));
    for (int i = 0; i < 3; ++i) {
        // Newcomers are refused while the old link goes on, and the same port must work again each
        // time.
        server->SetListening(false);
        LinkClient refused(port);
        EXPECT_TRUE(Ends(refused));
        EXPECT_EQ(refused.socket.GetState(), TcpSocket::State::Unreachable);
        server->SetListening(true);
        LinkClient accepted(port);
        EXPECT_TRUE(IsServed(accepted) && IsServed(old));
    }
    EXPECT_THROW(GameServer("127.0.0.1", port, [] { return Ticks{}; }, matches), Exception);
    EXPECT_THROW(GameServer("not an address", 0, [] { return Ticks{}; }, matches), Exception);
}

TEST_F(GameServerTest, TestsCanDisturbTheLinks) {
    std::optional<LinkClient> client(std::in_place, server->Port());
    // Unlike IsServed, this doesn't wait for an answer that may never come, but looks once
    // everything is quiet. It wants exactly one, so a late answer to an earlier message would
    // show.
    const auto isServed = [&] {
        client->Send(Numbered(1));
        Settle();
        return client->Receive().size() == 1;
    };
    EXPECT_TRUE(isServed());
    server->SendRaw("raw");
    Settle();
    EXPECT_EQ(client->socket.Receive(), "raw");
    // What comes while the server is muted stays unanswered for good, and 1000 seconds end no
    // link.
    server->SetMuted(true);
    Pass(1000);
    EXPECT_FALSE(isServed());
    server->SetMuted(false);
    EXPECT_TRUE(isServed());

    // Held up, the server answers later: both messages count in the end.
    server->SetHeldUp(true);
    LinkClient late(server->Port());
    late.Send(Numbered(2));
    EXPECT_FALSE(isServed());
    server->SetHeldUp(false);
    Settle();
    EXPECT_EQ(client->Receive().size() + late.Receive().size(), 2u);

    using enum GameServer::Direction;
    // 8 bytes are within the limit, 11 aren't. The first two announce a body of 257, so the
    // message stays incomplete and gives the server no other reason to end the link.
    server->CutLinksAfter(10, FromClients);
    client->socket.Send("\1\1 12345");
    Settle();
    EXPECT_FALSE(IsOver(*client));
    client->socket.Send("678");
    Settle();
    EXPECT_TRUE(IsOver(*client));

    client.emplace(server->Port());
    EXPECT_TRUE(isServed());
    server->CutLinksAfter(5, ToClients);
    EXPECT_FALSE(isServed());
    EXPECT_TRUE(IsOver(*client));
    EXPECT_EQ(client->Rest(), 5u);

    client.emplace(server->Port());
    EXPECT_TRUE(isServed());
    server->CutLinks();
    Settle();
    EXPECT_TRUE(IsOver(*client));
}

TEST_F(GameServerTest, ACrowdOfTheSilentAndTheRefusedKeepsNobodyOut) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // Both ends of each connection are in this process, so 2,100 clients alone need 4,200 files.
    files.rlim_cur = std::min<rlim_t>(files.rlim_max, 5'000);
    setrlimit(RLIMIT_NOFILE, &files);
    if (files.rlim_cur < 5'000)
        GTEST_SKIP() << "This machine allows too few open files";

    LinkClient player(server->Port());
    ASSERT_TRUE(IsServed(player));
    std::vector<tcp::socket> crowd;
    const auto grow = [&](int count) {
        while (count-- > 0)
            crowd.emplace_back(context).connect({asio::ip::address_v4::loopback(), std::uint16_t(server->Port())});
    };
    grow(2'100);
    LinkClient newcomer(server->Port());
    EXPECT_TRUE(IsServed(newcomer) && IsServed(player));
    // Of 2,102 links 2,000 stay. Silent ones have to go, while the player and the newcomer, who
    // have spoken, keep theirs.
    EXPECT_TRUE(Eventually([&] { return matches.Lost().size() == 102; }));

    for (tcp::socket& each : crowd | std::views::drop(101))
        each.send(asio::buffer(VEXA::Framed(BodyOf(100))));
    // Three messages were the player's and the newcomer's; 1,998 from the crowd make 2,001. The
    // three are left out below, so that these two aren't refused.
    EXPECT_TRUE(Eventually([&] { return matches.Received().size() > 2000; }));
    std::vector<LinkId> refused;
    for (const auto& [link, number] : matches.Received() | std::views::drop(3))
        refused.push_back(link);
    // The refused don't close their side, but their links mustn't take up the room of others.
    matches.Say(LinkEcho::Pong(refused, 1, true));
    EXPECT_TRUE(IsServed(player));
    LinkClient another(server->Port());
    EXPECT_TRUE(IsServed(another));
}

} // namespace
} // namespace Quarrow::Local
