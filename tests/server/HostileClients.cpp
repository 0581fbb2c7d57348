// What anybody who reaches the server's port can try, without signing in.
#include "runtime/stage/Eventually.h"
#include "tests/server/ServerTest.h"

#include <boost/asio/ip/tcp.hpp>
#include <httplib.h>

#include <future>

namespace Quarrow::Local {

using HostileClients = ServerTest;

namespace {

// The address is the one the client connects from, so that several loopback addresses let one
// machine pass for several clients. The long timeout lets a client wait out a held reply.
httplib::Client ClientAt(const char* address, const std::string& origin) {
    httplib::Client client(origin);
    client.set_interface(address);
    client.set_read_timeout(120);
    return client;
}

} // namespace

TEST_F(HostileClients, GetOnePartOfAFileAndNotMany) {
    const std::string film = server->Origin() + "/videos/home.json", whole = Exchange(film).value().body;
    const Reply part = Exchange(film, {{"Range", "bytes=2-5"}}).value();
    EXPECT_EQ(part.status, 206);
    // Both ends of a range are included, so bytes 2 to 5 are four bytes from offset 2.
    EXPECT_EQ(part.body, whole.substr(2, 4));

    // Each range covers the whole file. The 8 characters grow by 3 at a time to 8000, which takes
    // 2664 steps and makes 2665 ranges, so a full answer would repeat the file as often.
    std::string ranges = "bytes=0-";
    while (ranges.size() < 8000)
        ranges += ",0-";
    const Reply refusal = Exchange(film, {{"Range", ranges}}).value();
    EXPECT_EQ(refusal.status, 400);
    EXPECT_LT(refusal.body.size(), 100u);
}

TEST_F(HostileClients, SendNoEndlessHeaders) {
    Headers headers;
    for (int header = 0; header < 100; ++header)
        headers["X-" + std::to_string(header)] = std::string(1000, 'x');
    // The connection may end before the client has read why.
    EXPECT_NE(Exchange(server->ConfigUrl(), headers).value_or(Reply{400}).status, 200);
}

TEST_F(HostileClients, SendNoEndlessLengthOfAChunk) {
    constexpr std::size_t endless = 32 << 20;
    // The header announces chunks, but the body goes out as it is, so the server meets a chunk
    // length of ones whose line doesn't end. It takes 512 such blocks of 64 KiB to send 32 MiB.
    const std::string digits(64 << 10, '1');
    std::size_t sent = 0;
    httplib::Client(server->Origin())
        .Post(
            CollectorPath, {{"Transfer-Encoding", "chunked"}}, endless,
            [&](std::size_t, std::size_t, httplib::DataSink& sink) {
                sent += digits.size();
                sink.write(digits.data(), digits.size());
                return true;
            },
            "application/json");
    EXPECT_LT(sent, endless);
}

TEST_F(HostileClients, LeaveThreadsForOthers) {
    constexpr int attempts = 80;
    server->Inject(Fault::Stall(), {ConfigPath});
    std::atomic<int> refused = 0;
    std::vector<std::jthread> greedy;
    for (int attempt = 0; attempt < attempts; ++attempt)
        greedy.emplace_back([&, address = attempt % 2 ? "127.0.0.1" : "127.0.0.2", origin = server->Origin()] {
            refused += !ClientAt(address, origin).Get(ConfigPath);
        });
    // An attempt is either held or gets no reply at all, so the sum reaches 80 once all have
    // settled. Only then does the next client, from a third address, show that a thread is left.
    EXPECT_TRUE(Testing::Eventually([&] { return server->HeldReplies() + refused == attempts; }));
    EXPECT_GT(refused, 0);
    EXPECT_TRUE(ClientAt("127.0.0.3", server->Origin()).Get("/videos/home.json"));
    // The threads are joined when the test ends, so the held replies must go out first; otherwise
    // the join could last until the clients time out.
    server->Release();
}

TEST_F(HostileClients, SendNoHeadWithoutEnd) {
    using boost::asio::ip::tcp;
    boost::asio::io_context context;
    tcp::socket slow(context);
    const std::string origin = server->Origin();
    slow.connect(
        {boost::asio::ip::address_v4::loopback(), std::uint16_t(std::stoi(origin.substr(origin.rfind(':') + 1)))});
    boost::system::error_code end;
    // A send can still succeed just after the server has closed, so the loop goes on until one
    // fails, for about 20 seconds at most.
    for (int bytes = 0; bytes < 100 && !end; ++bytes) {
        slow.send(boost::asio::buffer("x", 1), 0, end);
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
    }
    EXPECT_TRUE(end) << "the server still reads";
}

TEST_F(HostileClients, DelayNoEndOfTheServer) {
    const Testing::TemporaryFolder content;
    std::filesystem::copy(std::filesystem::path(CONTENT) / "config.bin", content.Path());
    content.Write("videos/film.mp4", std::string(15 << 20, 'a'));
    server.emplace(LocalServer::Settings{folder.Path(), content.Path(), [] { return Instant(); }});

    std::promise<void> hasBegun;
    std::atomic<bool> isOver = false;
    auto film = std::async(std::launch::async, [&, origin = server->Origin()] {
        bool isFirst = true;
        return bool(httplib::Client(origin).Get("/videos/film.mp4", [&](const char*, std::size_t) {
            if (std::exchange(isFirst, false))
                hasBegun.set_value();
            if (!isOver)
                std::this_thread::sleep_for(std::chrono::milliseconds(5)); // so that the film would take many seconds
            return true;
        }));
    });
    hasBegun.get_future().wait();
    server.reset();
    // This is set only after the server is gone, so that the client stays slow for as long as the
    // server is ending. Then it reads what is left without a pause.
    isOver = true;
    EXPECT_FALSE(film.get()) << "the server has waited for the whole film";
}

} // namespace Quarrow::Local
