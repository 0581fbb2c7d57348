// Times how soon a game server acknowledges what players do: a thousand clients with a socket each send their inputs
// every 200 ms, as in ten full battles.
//
//     link-bench [SECONDS]
#include "bench/SampleMessages.h"
#include "server/battle/GameServer.h"
#include "server/battle/Links.h"
#include "tests/support/LinkClient.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <deque>
#include <thread>

namespace {

using namespace Quarrow;
using namespace VEXA::Protocol::RealTime;
using Clock = std::chrono::steady_clock;
using Local::ILinkListener;
using Local::LinkId;
using Local::Outgoing;
using Testing::LinkClient;

constexpr int clientCount = 1000, mostSeconds = 25;
constexpr auto batchPeriod = std::chrono::milliseconds(200);

double Milliseconds(Clock::duration time) {
    return std::chrono::duration<double, std::milli>(time).count();
}

/// What is measured. To measure real matches, write another one of these.
class Matches {
public:
    virtual ~Matches() = default;
    virtual ILinkListener& Listener() = 0;
    /// What opens the link of a client.
    virtual ClientMessage Greeting(int client) = 0;
    /// What a client has done since its last batch. The acknowledgement of the last payload is timed.
    virtual ClientMessage NextBatch(int client) = 0;
};

/// Acknowledges each batch, and does nothing else with it.
class Receipts final : public Matches, ILinkListener {
public:
    ILinkListener& Listener() override { return *this; }
    ClientMessage Greeting(int) override {
        return ClientMessage({ClientMessagePayload(ClientEventType::Ping, VEXA::Config::DateTimeUTC(0), -1)});
    }

    ClientMessage NextBatch(int client) override {
        ClientMessage batch = fullBatch;
        batch.messages.resize(1 + std::size_t(client + ++batches) % fullBatch.messages.size());
        for (ClientMessagePayload& payload : batch.messages)
            payload.payloadId = ++payloads[std::size_t(client)];
        return batch;
    }

private:
    void Receive(LinkId link, const ClientMessage& message) override {
        ServerMessage receipt(ServerEventType::MessagePayloadAck, VEXA::Config::DateTimeUTC(0));
        receipt.messagePayloadAckPayload.emplace(message.messages.back().payloadId);
        outgoing.push_back({{link}, std::move(receipt)});
    }
    void Lose(LinkId) override {}
    void Tick() override {}
    std::vector<Outgoing> TakeOutgoing() override { return std::exchange(outgoing, {}); }

    const ClientMessage fullBatch = VEXA::MakeBattleBatch();
    int batches = 0;
    std::vector<int> payloads = std::vector<int>(clientCount);
    std::vector<Outgoing> outgoing;
};

/// Tells how long the server's thread has worked.
class Timed final : public ILinkListener {
public:
    explicit Timed(ILinkListener& inner) : inner(inner) {}

    double Seconds() const { return seconds; }

private:
    void Receive(LinkId link, const ClientMessage& message) override { inner.Receive(link, message); }
    void Lose(LinkId link) override { inner.Lose(link); }
    void Tick() override {
        inner.Tick();
        timespec used{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
        seconds = double(used.tv_sec) + double(used.tv_nsec) / 1e9;
    }
    std::vector<Outgoing> TakeOutgoing() override { return inner.TakeOutgoing(); }

    ILinkListener& inner;
    std::atomic<double> seconds = 0;
};

struct Client {
    Client(int port, Clock::time_point first) : link(port), next(first) {}

    void Send(const ClientMessage& batch) {
        const std::string frame = LinkClient::Frame(Encode(VEXA::Encoding::Compact, batch));
        waiting.push_back({batch.messages.back().payloadId, Clock::now()});
        link.socket.Send(frame);
        next += batchPeriod;
    }

    void Receive(std::vector<double>& times) {
        for (const ServerMessage& message : link.Receive())
            if (const auto& receipt = message.messagePayloadAckPayload)
                for (; !waiting.empty() && waiting.front().payloadId <= receipt->payloadId; waiting.pop_front())
                    times.push_back(Milliseconds(Clock::now() - waiting.front().sent));
    }

    struct Batch {
        int payloadId;
        Clock::time_point sent;
    };
    LinkClient link;
    Clock::time_point next;
    std::deque<Batch> waiting;
};

void Print(std::vector<double> times, std::size_t lost, double serverShare) {
    std::ranges::sort(times);
    std::printf("%zu batches acknowledged, %zu not\n", times.size(), lost);
    for (const double percent : {50.0, 99.0, 100.0})
        std::printf("%5.0f %% within %7.2f ms\n", percent,
                    times[std::min(times.size() - 1, std::size_t(double(times.size()) * percent / 100))]);
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    std::printf("the server's thread takes %.0f %% of a processor; server and clients take %ld MB\n", serverShare * 100,
                used.ru_maxrss / 1024);
}

void Measure(Matches& matches, std::chrono::seconds duration) {
    Timed listener(matches.Listener());
    const auto elapsed = [] { return std::chrono::floor<Ticks>(Clock::now().time_since_epoch()); };
    Local::GameServer server("127.0.0.1", 0, elapsed, listener);

    const auto start = Clock::now();
    std::deque<Client> clients;
    for (int i = 0; i < clientCount; ++i)
        clients.emplace_back(server.Port(), start + std::chrono::seconds(1) + batchPeriod * i / clientCount)
            .link.Send(matches.Greeting(i));

    std::vector<double> times;
    const auto end = start + duration;
    while (Clock::now() < end + std::chrono::seconds(1)) {
        for (int i = 0; i < clientCount; ++i) {
            Client& client = clients[std::size_t(i)];
            if (client.next <= std::min(Clock::now(), end))
                client.Send(matches.NextBatch(i));
            client.Receive(times);
        }
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    std::size_t lost = 0;
    for (const Client& client : clients)
        lost += client.waiting.size();
    Print(std::move(times), lost, listener.Seconds() / Milliseconds(Clock::now() - start) * 1000);
}

} // namespace

int main(int count, char** arguments) {
    alarm(30); // whatever happens
    Receipts matches;
    Measure(matches, std::chrono::seconds(std::clamp(count > 1 ? std::atoi(arguments[1]) : 10, 2, mostSeconds)));
}
