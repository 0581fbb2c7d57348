#include "runtime/device/TcpSocket.h"

#include "runtime/stage/Eventually.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/write.hpp>
#include <gtest/gtest.h>

namespace Quarrow::Runtime {
namespace {

using boost::asio::ip::tcp;
using State = TcpSocket::State;
using Testing::Eventually;

struct TcpSocketTest : testing::Test {
    boost::asio::io_context context;
    tcp::acceptor listener{context, {boost::asio::ip::address_v4::loopback(), 0}};
    const int port = listener.local_endpoint().port();
    std::optional<TcpSocket> client;

    tcp::socket Connected() {
        client.emplace("127.0.0.1", port);
        return listener.accept();
    }
    std::string Received(std::size_t count) {
        std::string bytes;
        Eventually([&] { return (bytes += client->Receive()).size() >= count; });
        return bytes;
    }
    bool Ends(State state) {
        return Eventually([&] { return client->GetState() == state; });
    }
};

std::string ReadFrom(tcp::socket& peer, std::size_t count) {
    std::string bytes(count, '\0');
    boost::asio::read(peer, boost::asio::buffer(bytes));
    return bytes;
}

TEST_F(TcpSocketTest, CarriesBytesBothWaysFromBeforeItStands) {
    client.emplace("127.0.0.1", port);
    client->Send("early ");
    client->Send("bird");
    tcp::socket peer = listener.accept();
    EXPECT_EQ(ReadFrom(peer, 10), "early bird");
    peer.send(boost::asio::buffer("worm", 4));
    EXPECT_EQ(Received(4), "worm");
    EXPECT_EQ(client->GetState(), State::Open);
    const std::map<int, Traffic> counted{{peer.remote_endpoint().port(), {.queued = 10, .arrived = 4}}};
    EXPECT_EQ(TcpSocket::OpenConnections(), counted);
    client.reset();
    boost::system::error_code end;
    char rest;
    peer.receive(boost::asio::buffer(&rest, 1), 0, end);
    EXPECT_EQ(end, boost::asio::error::eof);
    EXPECT_TRUE(TcpSocket::OpenConnections().empty());
}

TEST_F(TcpSocketTest, ASlowPeerLosesNothingAndHoldsUpNobody) {
    tcp::socket peer = Connected();
    std::string flood(12 << 20, '\0');
    for (std::size_t i = 0; i < flood.size(); ++i)
        flood[i] = char(i * i >> 7);
    client->Send(flood);
    client->Send("the end");
    EXPECT_TRUE(ReadFrom(peer, flood.size() + 7) == flood + "the end");

    std::jthread sender([&] { boost::asio::write(peer, boost::asio::buffer(flood)); });
    std::string received;
    std::size_t most = 0;
    Eventually([&] {
        const std::string bytes = client->Receive();
        most = std::max(most, bytes.size());
        return (received += bytes).size() >= flood.size();
    });
    EXPECT_TRUE(received == flood);
    EXPECT_LE(most, (1 << 20) + (16 << 10));
}

TEST_F(TcpSocketTest, TheLastWordsOfAPeerArriveBeforeItsEnd) {
    tcp::socket peer = Connected();
    peer.send(boost::asio::buffer("bye", 3));
    peer.close();
    EXPECT_TRUE(Ends(State::Closed));
    EXPECT_EQ(client->Receive(), "bye");
    EXPECT_EQ(client->Error(), "");
    client->Send("too late");
    EXPECT_EQ(client->GetState(), State::Closed);

    peer = Connected();
    peer.send(boost::asio::buffer("bye", 3));
    peer.set_option(tcp::socket::linger(true, 0)); // resets the connection
    peer.close();
    EXPECT_TRUE(Ends(State::ReadFailed));
    EXPECT_EQ(client->Receive(), "bye");
    EXPECT_NE(client->Error(), "");
}

TEST_F(TcpSocketTest, TellsWhenNobodyAnswers) {
    listener.close();
    for (const std::string host : {"127.0.0.1", "no such host", ""}) {
        client.emplace(host, port);
        EXPECT_TRUE(Ends(State::Unreachable)) << host;
        EXPECT_NE(client->Error(), "");
    }
    EXPECT_FALSE(TcpSocket::IsAnyConnecting());
}

TEST_F(TcpSocketTest, GoesAtAnyMoment) {
    for (int i = 0; i < 100; ++i) {
        client.emplace(i % 2 ? "127.0.0.1" : "localhost", port);
        client->Send("gone");
        if (i % 3)
            std::this_thread::sleep_for(std::chrono::microseconds(i * 3));
        client.reset();
    }
    EXPECT_FALSE(TcpSocket::IsAnyConnecting());
    EXPECT_TRUE(TcpSocket::OpenConnections().empty());
}

TEST_F(TcpSocketTest, SpeaksTheLaterProtocolToo) {
    boost::system::error_code isMissing;
    tcp::acceptor other(context);
    other.open(tcp::v6(), isMissing);
    other.bind({boost::asio::ip::address_v6::loopback(), 0}, isMissing);
    if (isMissing)
        GTEST_SKIP() << "This machine has no IPv6";
    other.listen();
    client.emplace("::1", other.local_endpoint().port());
    client->Send("x");
    tcp::socket peer = other.accept();
    EXPECT_EQ(ReadFrom(peer, 1), "x");
}

} // namespace
} // namespace Quarrow::Runtime
