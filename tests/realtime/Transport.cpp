// The transport over real sockets, and what stands between it and the link.
#include "app/log/L.h"
#include "engine/DravixEngine.h"
#include "realtime/transport/ConnectionClient.h"
#include "realtime/transport/TCPClientLibrary.h"
#include "realtime/transport/TCPUtils.h"
#include "runtime/stage/Eventually.h"
#include "tests/realtime/LinkTest.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/write.hpp>

namespace Quarrow::Vexa {
namespace {

using boost::asio::ip::tcp;
using Strings = std::vector<std::string>;

// Blocks until count bytes have come, and throws if the connection ends before that.
std::string Read(tcp::socket& peer, std::size_t count) {
    std::string bytes(count, '\0');
    boost::asio::read(peer, boost::asio::buffer(bytes));
    return bytes;
}

// Connects the transport to a real listener on the loopback address. Port 0 lets the system choose
// a free port, and place remembers it so that a test can open the same one again. Messages and
// endings go into told in the order in which they are reported.
class TCPClientLibraryTest : public Testing::StageTest {
protected:
    /// Begins a new connection. What the transport tells of it is noted.
    void Connect() {
        // A library from an earlier call is destroyed here, so one test can go through several
        // connections.
        library.emplace(tracker);
        library->OnMessageReceivedEvent.Add([this](const std::string& message) { told.push_back(message); });
        library->OnPeerDisconnect.Add([this](LibraryDisconnectedReason reason, const std::string&) {
            told.push_back("end " + std::to_string(int(reason)));
        });
        library->Connect("127.0.0.1", place.port());
    }
    // Polls until count entries are there, then once more, so that an entry too many shows up in
    // the comparison. Taking the list leaves it empty for the next call.
    Strings Hear(std::size_t count) {
        Testing::Eventually([&] {
            library->PollEvents();
            return told.size() >= count;
        });
        library->PollEvents();
        return std::exchange(told, {});
    }
    static void Write(tcp::socket& peer, const std::string& bytes) {
        boost::asio::write(peer, boost::asio::buffer(bytes));
    }

    boost::asio::io_context context;
    tcp::acceptor listener{context, {boost::asio::ip::address_v4::loopback(), 0}};
    const tcp::endpoint place = listener.local_endpoint();
    TCPConnectivityTracker tracker;
    std::optional<TCPClientLibrary> library;
    Strings told;
};

TEST_F(TCPClientLibraryTest, CarriesWholeMessagesBothWays) {
    Connect();
    library->Send("early");
    library->Send(std::string(300, 'x'));
    tcp::socket peer = listener.accept();
    // Each message follows its length in two bytes, high byte first: 300 is 0x012C, sent as 1 and
    // 0x2C. The string needs its length of 9 given, since it begins with a zero byte. Both
    // messages were sent before the peer accepted, so they had to wait in order.
    EXPECT_EQ(Read(peer, 7 + 302), std::string("\0\5early\1\x2C", 9) + std::string(300, 'x'));

    // Moves the clock off zero, so that the time of the last receipt can be told from the initial
    // one.
    clock.Advance(1);
    // The third message announces 5 bytes but brings 2. It must be held back until "ree" completes
    // it.
    Write(peer, std::string("\0\3one\0\3two\0\5th", 14));
    EXPECT_EQ(Hear(2), (Strings{"one", "two"}));
    EXPECT_TRUE(library->IsConnected());
    EXPECT_EQ(tracker.LastReceiveTimestamp(), std::chrono::seconds(1));
    Write(peer, "ree");
    EXPECT_EQ(Hear(1), Strings{"three"});

    // Disposing inside the handler must stop the delivery at once: "never" came in the same write
    // and is not reported. The earlier handler has already noted "last".
    library->OnMessageReceivedEvent.Add([this](const std::string&) { library->Dispose(); });
    Write(peer, std::string("\0\4last\0\5never", 13));
    EXPECT_EQ(Hear(1), Strings{"last"});
    EXPECT_FALSE(library->IsConnected());
}

// Failed attempts are not reported and what was sent meanwhile is kept. When the listener is back,
// both messages arrive once and in order.
TEST_F(TCPClientLibraryTest, TriesAgainInSilenceUntilTheServerListens) {
    listener.close();
    Connect();
    library->Send("first");
    const auto passSecond = [&] {
        // The attempt has to fail before the clock moves, or the second would pass while it is
        // still under way and no new one would be due.
        EXPECT_TRUE(Testing::Eventually([] { return !TcpSocket::IsAnyConnecting(); }));
        clock.Advance(1);
        library->PollEvents();
    };
    for (int second = 0; second < 4; ++second)
        passSecond();
    library->Send("second");
    // Lets the attempt under way end before the port opens again, so that it is the next one that
    // gets through.
    EXPECT_TRUE(Testing::Eventually([] { return !TcpSocket::IsAnyConnecting(); }));
    listener = tcp::acceptor(context, place);
    passSecond();
    tcp::socket peer = listener.accept();
    EXPECT_EQ(Read(peer, 15), std::string("\0\5first\0\6second", 15));
    Write(peer, std::string("\0\3one", 5));
    // The first thing told is this message, so none of the failures before it was reported.
    EXPECT_EQ(Hear(1), Strings{"one"});
}

TEST_F(TCPClientLibraryTest, EndsOnceAndDeliversNoPartOfAMessage) {
    // The cases are a close in the middle of a message, a length of zero, the longest message
    // accepted, and one byte more. 0x4000 is 16384 and passes, while 0x4001 ends the connection
    // with reason 2. In the second and fourth case the peer stays open, so the transport itself
    // has to end the link.
    struct {
        std::string bytes;
        bool closes;
        Strings told;
    } const cases[] = {
        {std::string("\0\3bye\0\5hal", 10), true, {"bye", "end 0"}},
        {std::string("\0\3bye\0\0\0\3not", 12), false, {"bye", "end 0"}},
        {std::string("\x40\0", 2) + std::string(16384, 'x'), true, {std::string(16384, 'x'), "end 0"}},
        {std::string("\0\3bye\x40\1", 7) + std::string(16385, 'x'), false, {"bye", "end 2"}},
    };
    for (const auto& [bytes, closes, expected] : cases) {
        Connect();
        tcp::socket peer = listener.accept();
        Write(peer, bytes);
        if (closes)
            peer.close();
        // Hear polls once more after the second entry, so a second ending or a piece of a message
        // would make the lists differ.
        EXPECT_EQ(Hear(2), expected);
        EXPECT_FALSE(library->IsConnected());
    }
}

// Five bytes are the three of the message and two for its length. The same key in the lines for
// queueing and writing lets a developer follow one message through the log.
TEST_F(TCPClientLibraryTest, DevelopersFindEachMessageInTheLog) {
    L::enabled = TCPUtils::logwrite = true;
    std::string lines;
    Log::Current().OnLine.Add([&](const LogLine& line) { lines += line.message + "\n"; });
    Connect();
    library->Send("abc");
    for (const char* line : {"Writes a message of 3 bytes in 5", "Queues message kAFQmDzST7DWlj99KOF/cg==",
                             "Write of 3 bytes for message kAFQmDzST7DWlj99KOF/cg=="})
        EXPECT_NE(lines.find(line), std::string::npos) << lines;
    // Both switches are shared by the whole program and would otherwise stay on for later tests.
    L::enabled = TCPUtils::logwrite = false;
}

using ConnectionClientTest = LinkTest;

// Twelve events of 20,000 characters make about 240,000, far more than one frame holds. The client
// has to spread them over several messages, numbered from 1, without losing or reordering a
// payload.
TEST_F(ConnectionClientTest, SplitsWhatIsTooLongForOneFrame) {
    const auto wire = std::make_shared<Wire>();
    TCPConnectivityTracker tracker;
    ConnectionClient client({}, std::make_unique<WireLibrary>(wire, tracker), tracker);
    std::vector<ClientMessagePayload> events(12, {ClientEventType::Play, Config::DateTimeUTC(0), 0});
    for (ClientMessagePayload& event : events) {
        event.payloadId = tracker.NextPayloadId();
        event.playerConnectEventPayload.emplace(std::string(20'000, 'x'), "", "", "", DeviceAnalyticsInfo("", ""),
                                                PlayerAnalyticsInfo(""));
    }
    client.Send(events);

    std::int32_t messages = 0, payloads = 0;
    for (const ClientMessage& message : wire->sent) {
        EXPECT_EQ(message.correlativeId, ++messages);
        EXPECT_LE(VEXA::Encode(VEXA::Encoding::Compact, message).size(), TCPUtils::LongestMessage);
        for (const ClientMessagePayload& payload : message.messages)
            EXPECT_EQ(payload.payloadId, ++payloads);
    }
    EXPECT_EQ(payloads, 12);
    // A length of 0x10000 doesn't fit into the two bytes of the header, so wrapping must throw
    // instead of cutting it off.
    EXPECT_THROW(TCPUtils::WrapMessage(std::string(0x10000, 'x')), Exception);
}

TEST_F(ConnectionClientTest, HearsNothingOnceItHasUnsubscribed) {
    const auto wire = std::make_shared<Wire>();
    TCPConnectivityTracker tracker;
    ConnectionClient client({}, std::make_unique<WireLibrary>(wire, tracker), tracker);
    int messages = 0;
    client.OnMessageReceivedEvent.Add([&](const ServerMessage&) { ++messages; });
    // The first round hears its message and then unsubscribes, so the message of the second leaves
    // the count at 1. Unsubscribing again at its end must do no harm.
    for (int expected : {1, 1}) {
        wire->arriving.emplace_back(ServerMessage(ServerEventType::Pong, Config::DateTimeUTC(0)));
        client.PollEvents();
        EXPECT_EQ(messages, expected);
        client.UnsubscribeConnectionLibraryEvents();
    }
}

TEST_F(ConnectionClientTest, IntroducesThePlayerToTheServer) {
    boost::asio::io_context context;
    tcp::acceptor listener(context, {boost::asio::ip::address_v4::loopback(), 0});
    const auto realLink = SceneObject::Create("RealtimeServer")->AddComponent<GameLiftConnection>();
    realLink->Setup();
    realLink->ConnectToServer({"", "127.0.0.1", listener.local_endpoint().port(), "arn/fleet/match-1", "psess-seat"},
                              PlayerAnalyticsInfo("play"), 0, {}, {});
    // The part before the dash is dropped for this id, but the server still gets the full one, as
    // checked below.
    EXPECT_EQ(realLink->CleanPlayerSessionId(), "seat");
    tcp::socket peer = listener.accept();
    // The inner read takes the header, whose size then tells the outer one how many bytes of body
    // to wait for.
    const std::string body = Read(peer, TCPUtils::DecodeFrameSize(Read(peer, TCPUtils::HeaderSize)));

    const auto message = VEXA::Decode<ClientMessage>(VEXA::Encoding::Compact, body);
    ASSERT_EQ(message.messages.size(), 1u);
    // The introduction stands outside the numbering of payloads, so it has -1.
    EXPECT_EQ(message.messages[0].payloadId, -1);
    const PlayerConnectEventPayload& player = *message.messages[0].playerConnectEventPayload;
    EXPECT_EQ(player.playerID, "tess");
    EXPECT_EQ(player.playerSessionID, "psess-seat");
    EXPECT_EQ(player.engineHash, Engine::DravixEngine::Hash);
    EXPECT_EQ(player.gameSessionID, "arn/fleet/match-1");
    EXPECT_EQ(player.deviceAnalyticsInfo->deviceOS, "android");
    EXPECT_EQ(player.playerAnalyticsInfo->instanceID, "play");
    EXPECT_EQ(player.extraInfo->screenWidth, 480);
    EXPECT_EQ(player.extraInfo->themeId, "Base");
}

} // namespace
} // namespace Quarrow::Vexa
