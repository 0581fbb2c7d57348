// The transports over UDP, each against a server on this machine.
#include "realtime/transport/LiteNetLibrary.h"
#include "realtime/transport/PingCalculator.h"
#include "realtime/transport/UDPClientLibrary.h"
#include "runtime/stage/Eventually.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LoadConfig.h"

#include <boost/asio/ip/udp.hpp>
#include <enet/enet.h>

namespace Quarrow::Vexa {
namespace {

using boost::asio::ip::udp;
using Testing::Eventually;
using Strings = std::vector<std::string>;

// Collects the events of one or more transports in heard, in the order of arrival. Latencies are
// kept apart because their number and values vary, which would spoil exact comparisons of heard.
// Each disconnect must carry the reason Custom, so the tests tell them apart by the details.
struct DatagramTransports : Testing::GameTest {
    /// Notes every event of the transport as a text.
    void Listen(IConnectionLibrary& library) {
        library.OnMessageReceivedEvent.Add([this](const std::string& body) { heard.push_back("message " + body); });
        library.OnNetworkErrorEvent.Add([this](const std::string& error) { heard.push_back(error); });
        library.OnNetworkReceiveUnconnectedEvent.Add([this](const std::string& what) { heard.push_back(what); });
        library.OnNetworkLatencyEvent.Add([this](std::int32_t latency) { latencies.push_back(latency); });
        library.OnPeerDisconnect.Add([this](LibraryDisconnectedReason reason, const std::string& details) {
            EXPECT_EQ(reason, LibraryDisconnectedReason::Custom);
            heard.push_back(details);
        });
    }

    Strings heard;
    std::vector<std::int32_t> latencies;
};

TEST_F(DatagramTransports, UDPCarriesEachMessageInOneDatagram) {
    boost::asio::io_context context;
    // Port 0 lets the system choose a free port, which is read back for Connect.
    udp::socket server(context, {boost::asio::ip::address_v4::loopback(), 0});
    UDPClientLibrary library;
    Listen(library);
    EXPECT_FALSE(library.IsConnected());
    library.Connect("127.0.0.1", server.local_endpoint().port());
    // UDP has no handshake, so the library counts as connected right after Connect, before any
    // datagram has passed.
    EXPECT_TRUE(library.IsConnected());

    // Larger than a usual network packet but well below the limit of one UDP datagram. Each round
    // below takes one datagram, so a message that was split or joined to another would fail the
    // comparison.
    const std::string longMessage(16'384, 'x');
    library.Send("hello");
    library.Send(longMessage);
    udp::endpoint client;
    for (const std::string& sent : {std::string("hello"), longMessage}) {
        EXPECT_TRUE(Eventually([&] {
            library.PollEvents();
            return server.available() > 0;
        }));
        std::string datagram(65'535, '\0');
        // Receiving also fills in the client's address, to which the replies below are sent.
        datagram.resize(server.receive_from(boost::asio::buffer(datagram), client));
        EXPECT_EQ(datagram, sent);
    }
    server.send_to(boost::asio::buffer("one", 3), client);
    server.send_to(boost::asio::buffer("two", 3), client);
    // The temporary socket has a port of its own, so this datagram doesn't come from the connected
    // server and must not show up in heard.
    udp::socket(context, udp::v4()).send_to(boost::asio::buffer("from a stranger", 15), client);
    EXPECT_TRUE(Eventually([&] {
        library.PollEvents();
        return heard.size() >= 2;
    }));
    EXPECT_EQ(heard, (Strings{"message one", "message two"}));
    // Sent before Dispose but polled for after it: a disposed library delivers nothing more, and
    // sending through it has no effect.
    server.send_to(boost::asio::buffer("late", 4), client);
    library.Dispose();
    library.PollEvents();
    library.Send("later");
    EXPECT_EQ(heard.size(), 2u);
}

/// Turns away whoever doesn't begin with the key, and sends all other messages back.
class KeyedEcho {
public:
    explicit KeyedEcho(std::string key) : key(std::move(key)) {}
    ~KeyedEcho() { enet_host_destroy(host); }

    int Port() const { return host->address.port; }
    // Needs at least one client that has already shown the key, as it takes the first of the set.
    std::uint16_t ClientPort() const { return (*knowing.begin())->address.port; }

    // The timeout of 0 handles what has arrived and returns, so a test can run the server from its
    // own waiting loop. Connects and disconnects both end in the erase: ENet reuses its peer
    // objects, and a new connection must not inherit the standing of an old one.
    void Serve() {
        ENetEvent event;
        while (enet_host_service(host, &event, 0) > 0)
            if (event.type == ENET_EVENT_TYPE_RECEIVE)
                Receive(event);
            else
                knowing.erase(event.peer);
    }

private:
    // ENet wants the address in network byte order, hence htonl. The host takes up to 4 peers on 1
    // channel with no bandwidth limit, and its address then holds the port that the system chose.
    static ENetHost* Listen() {
        const ENetAddress anyPort{htonl(INADDR_LOOPBACK), 0};
        return enet_host_create(&anyPort, 4, 1, 0, 0);
    }

    void Receive(const ENetEvent& event) {
        if (knowing.contains(event.peer)) {
            // Sending hands the packet over to ENet, so this branch returns before the destroy
            // below. The key itself is never echoed, as its sender is not yet in the set when it
            // arrives.
            enet_peer_send(event.peer, 0, event.packet);
            return;
        }
        if (std::string(reinterpret_cast<char*>(event.packet->data), event.packet->dataLength) == key)
            knowing.insert(event.peer);
        else
            enet_peer_disconnect(event.peer, 0);
        enet_packet_destroy(event.packet);
    }

    const std::string key;
    ENetHost* const host = Listen();
    std::set<const ENetPeer*> knowing;
};

TEST_F(DatagramTransports, LiteNetRequiresTheKeyAndKeepsTheOrder) {
    // Shortens the time until a silent peer is dropped, which the end of this test waits for. The
    // change must come before LoadConfig to take effect in the game.
    server.ChangeConfig([](Config::Data& data) { data.settings->peerInactivityMs = 1000; });
    LoadConfig(*this);
    KeyedEcho echo("0123456789abcdef0123456789abcdef");
    LiteNetLibrary library;
    Listen(library);
    // Runs both ends in turn on this thread; neither would answer the other if one were left out.
    const auto playUntil = [&](const auto& condition) {
        return Eventually([&] {
            echo.Serve();
            library.PollEvents();
            return condition();
        });
    };

    deployment.battleConnectionKey = "0123456789abcdef0123456789abcdef";
    library.Connect("127.0.0.1", echo.Port());
    // Unlike plain UDP, this connection needs a handshake, which can't finish before both ends are
    // polled. The messages below are sent before that and must be kept until the key has gone out.
    EXPECT_FALSE(library.IsConnected());
    Strings expected;
    for (int i = 0; i < 100; ++i) {
        // Sizes run from 1 to 15841 bytes (1 + 99 * 160), so the longer ones don't fit one network
        // packet. The changing letter makes neighbours differ in content too.
        const std::string message(std::size_t(1 + i * 160), char('a' + i % 26));
        library.Send(message);
        expected.push_back("message " + message);
    }
    ASSERT_TRUE(playUntil([&] { return heard.size() >= expected.size(); }));
    EXPECT_TRUE(library.IsConnected());
    EXPECT_EQ(heard, expected);
    EXPECT_FALSE(latencies.empty());

    heard.clear();
    boost::asio::io_context context;
    udp::socket stranger(context, udp::v4());
    // A datagram from outside the connection is reported as an error text, not as a message, and
    // the connection survives it.
    stranger.send_to(boost::asio::buffer("x", 1), {boost::asio::ip::address_v4::loopback(), echo.ClientPort()});
    EXPECT_TRUE(playUntil([&] { return !heard.empty(); }));
    EXPECT_EQ(heard, Strings{"Udp Client network Error Unconnect: Datagram"});

    heard.clear();
    // Affects connections made from now on; the first library stays connected, as checked below.
    // Both libraries write to heard, so the exact comparison also shows that the refused message
    // was not echoed.
    deployment.battleConnectionKey = "guessed";
    LiteNetLibrary intruder;
    Listen(intruder);
    intruder.Connect("127.0.0.1", echo.Port());
    intruder.Send("let me in");
    EXPECT_TRUE(playUntil([&] {
        intruder.PollEvents();
        return !heard.empty();
    }));
    EXPECT_EQ(heard, Strings{"LiteNetLib Client Disconnect: ClosedByServer Success"});
    EXPECT_FALSE(intruder.IsConnected());
    EXPECT_TRUE(library.IsConnected());

    heard.clear();
    // With echo.Serve() left out, nothing acknowledges the client's packets, and it gives up on
    // the server.
    EXPECT_TRUE(Eventually([&] { // while the server does nothing
        library.PollEvents();
        return !heard.empty();
    }));
    EXPECT_EQ(heard, Strings{"LiteNetLib Client Disconnect: TimedOut Success"});
    EXPECT_FALSE(library.IsConnected());
}

TEST_F(DatagramTransports, PingsAreAveraged) {
    const auto measure = [this](PingCalculator& calculator, double seconds) {
        calculator.StartMeasure();
        clock.Advance(seconds);
        return calculator.EndMeasure();
    };
    PingCalculator two(2);
    // Ending without a start gives 0 and leaves no sample behind, or the next result would be 5
    // instead of 10.
    EXPECT_EQ(two.EndMeasure(), 0);
    EXPECT_EQ(measure(two, 0.010), 10);
    EXPECT_EQ(measure(two, 0.020), 15);
    // The average covers the last two samples: (20 + 30) / 2 = 25, with the 10 dropped.
    EXPECT_EQ(measure(two, 0.030), 25);
    PingCalculator three(3);
    EXPECT_EQ(measure(three, 0.001), 1);
    // Averages are cut to whole milliseconds: (1 + 2) / 2 = 1.5 gives 1.
    EXPECT_EQ(measure(three, 0.002), 1);
    three.StartMeasure();
    clock.Advance(0.003);
    three.StartMeasure();
    clock.Advance(0.003);
    // Two measurements are open, and the older ends first with 6 ms: (1 + 2 + 6) / 3 = 3. The
    // other has 3 ms: (2 + 6 + 3) / 3 = 3.67, cut to 3. Ending the newer one first would give (1 +
    // 2 + 3) / 3 = 2 here.
    EXPECT_EQ(three.EndMeasure(), 3); // the one that started first
    EXPECT_EQ(three.EndMeasure(), 3);
    EXPECT_EQ(three.EndMeasure(), 0);
}

} // namespace
} // namespace Quarrow::Vexa
