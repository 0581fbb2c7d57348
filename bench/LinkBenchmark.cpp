// Times how soon a game server acknowledges what players do: a thousand clients with a socket each play ten full
// battles, whose results are stored as they end.
//
//     link-bench [SECONDS]
#include "bench/SampleMessages.h"
#include "config/RuleSets.h"
#include "protocol/protocol_matchmaker.h"
#include "server/Disk.h"
#include "tests/server/BattleTest.h"
#include "tests/server/ServerTest.h"
#include "tests/support/LinkClient.h"

#include <sys/resource.h>
#include <unistd.h>

#include <cstdio>
#include <thread>

namespace {

using namespace Quarrow;
using namespace Local;
using namespace RealTime;
using namespace Protocol::MatchMaker;
using namespace std::chrono_literals;
using Testing::LinkClient;

// Every seat of each battle has a client, with no room for bots: with 100 seats, ten battles need
// 1000 clients. mostSeconds caps the duration that main accepts.
constexpr int battleCount = 10, clientCount = battleCount * Room::capacity, mostSeconds = 40;
// Added to the duration in main, because the last players to give up still have to lose before
// their results can come.
constexpr auto timeToLose = 10s;

// Server and clients both measure with this steady clock, so a change of the system's time cannot
// distort a result.
Ticks Now() {
    return std::chrono::floor<Ticks>(std::chrono::steady_clock::now().time_since_epoch());
}

double Milliseconds(Ticks time) {
    return std::chrono::duration<double, std::milli>(time).count();
}

// Takes any clock id, including the processor time clock of a single thread, which advances only
// while that thread runs.
double SecondsOf(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

/// The local server, and what players ask of it before a battle.
class Backend final : ServerTest {
public:
    Backend() {
        LocalServer::Settings settings{folder.Path(), CONTENT, [this] { return clock.Utc(); }};
        settings.lobbyTime = 6s;
        // The server calls this on whichever of its threads wants the time, which reveals that
        // thread's processor clock. The id is looked up once per thread, then stored at each call,
        // so latestCaller names the thread that asked last.
        settings.elapsed = [this] {
            thread_local const clockid_t own = [] {
                clockid_t id{};
                pthread_getcpuclockid(pthread_self(), &id);
                return id;
            }();
            latestCaller = own;
            return Now();
        };
        server.emplace(std::move(settings));
    }
    // The callback above writes to latestCaller, which is destroyed before the members of the base
    // class. The server must therefore end here, while that field still exists.
    ~Backend() override { server.reset(); } // whose threads ask for the time

    // The name is set before the sign-in that creates the account. The device is returned as a
    // copy, since the next sign-in overwrites the shared one.
    Device SignIn(int player) {
        const std::string name = "Player " + std::to_string(player);
        server->EditNewPlayers([&](Profile::Player& profile) { profile.basicInfo->name = name; });
        device = {.token = "the device of " + name};
        ServerTest::SignIn();
        return device;
    }

    // Makes this player's device the current one before the two calls. The search has to be
    // answered with a match at the first status request, as nothing here asks again.
    MatchMakerInfo TicketOf(const Device& player) {
        device = player;
        const auto search = Call<MatchMakerStartResponse>("matchmaker/start", MatchMakerStartRequest());
        return Call<MatchMakerSessionStatusResponse>("matchmaker/sessionStatus",
                                                     MatchMakerSessionStatusRequest(search.placementId))
            .matchMakerInfo.value();
    }

    /// How long the thread of the sockets has worked. During a battle only this one asks for the time.
    double SecondsOfSocketThread() const { return SecondsOf(latestCaller); }

private:
    void TestBody() override {}

    std::atomic<clockid_t> latestCaller{};
};

class Client {
public:
    Client(const Device& device, const MatchMakerInfo& ticket, std::shared_ptr<const Engine::DravixData> rules)
        : game(device.gamerId, std::move(rules)), link(ticket.port) {
        game.link = LinkId{1};
        ClientMessagePayload greeting(ClientEventType::PlayerConnect, Config::DateTimeUTC(0), -1);
        greeting.playerConnectEventPayload = PlayerConnectEventPayload(
            device.gamerId, ticket.playerSessionId, std::string(Engine::DravixEngine::Hash), ticket.gameSessionId,
            DeviceAnalyticsInfo(std::string("1.0"), std::string("linux")),
            PlayerAnalyticsInfo(std::string("instance")));
        link.Send(ClientMessage({greeting}));
    }

    // Sends all inputs that are due as one batch, and nothing when there are none. Inputs other
    // than DoNothing also carry the sample gesture.
    void Play() {
        game.givesUp = Now() >= givesUpAt;
        auto inputs = game.Update(Now());
        if (inputs.empty())
            return;
        for (ClientMessagePayload& input : inputs)
            if (input.playEventPayload->dravixEventType != WireInput::DoNothing)
                input.playEventPayload->gestureMetadata = touch;
        // The id of the last input stands for the whole batch. It has to be noted before the
        // inputs are moved into the message.
        waiting.push_back({inputs.back().payloadId, Now()});
        link.Send(ClientMessage(std::move(inputs)));
    }

    /// Adds how long the server has taken to acknowledge each batch, in milliseconds.
    void Receive(std::vector<double>& times) {
        for (const ServerMessage& message : link.Receive()) {
            game.Take(message, Now());
            // A receipt covers all payloads up to its id: if batches ending in 3, 7 and 9 wait, a
            // receipt for 7 completes the first two. This relies on ids that rise in the order of
            // sending.
            if (const auto& receipt = message.messagePayloadAckPayload)
                for (; !waiting.empty() && waiting.front().payloadId <= receipt->payloadId; waiting.pop_front())
                    times.push_back(Milliseconds(Now() - waiting.front().sent));
        }
    }

    BattleClient game;
    // Until main sets a time, the player never gives up.
    Ticks givesUpAt = Ticks::max();

private:
    struct Batch {
        std::int32_t payloadId;
        Ticks sent;
    };
    static inline const auto touch = VEXA::MakeBattleBatch().messages[0].playEventPayload->gestureMetadata;

    LinkClient link;
    // Oldest first, as Receive takes acknowledged batches from the front.
    std::deque<Batch> waiting;
};

using Clients = std::deque<Client>;

/// Plays until the condition holds for all, or the time is up. Returns the times of the acknowledgements.
std::vector<double> PlayUntil(bool (*condition)(const BattleClient&), Ticks mostTime, Clients& clients) {
    // One thread serves all clients in turn, so a measured time includes the wait until the
    // client's next turn. When the time is up, this returns what it has, without an error.
    std::vector<double> times;
    for (const Ticks end = Now() + mostTime; Now() < end; std::this_thread::sleep_for(100us)) {
        for (Client& client : clients) {
            client.Play();
            client.Receive(times);
        }
        if (std::ranges::all_of(clients, condition, &Client::game))
            break;
    }
    return times;
}

bool HasSeat(const BattleClient& game) {
    return game.seat >= 0;
}

bool HasBegun(const BattleClient& game) {
    return game.engine.has_value();
}

bool HasResult(const BattleClient& game) {
    return !game.result.empty();
}

/// Signs all players in, and takes them to their battles.
void Gather(Backend& backend, Clients& clients) {
    std::vector<Device> devices;
    for (int player = 0; player < clientCount; ++player)
        devices.push_back(backend.SignIn(player));

    const auto config = VEXA::Decode<Config::Data>(VEXA::Encoding::Tiny, ContentOf(CONTENT "/config.bin"));
    const auto rules = Config::CreateDravixData(config, config.settings->defaultDravixDataVantor);
    for (const Device& device : devices) {
        clients.emplace_back(device, backend.TicketOf(device), rules);
        // The condition covers earlier clients too, but they keep their seats and so don't delay
        // it. The times returned here and below are dropped: only the battles count.
        if (clients.size() % Room::capacity == 0) // Until a lobby is full, all tickets are for that one.
            PlayUntil(HasSeat, 5s, clients);
    }
    PlayUntil(HasBegun, 15s, clients);
}

void Print(std::vector<double> times) {
    std::ranges::sort(times);
    std::printf("%zu batches acknowledged\n", times.size());
    // Picks by rank: of 1000 sorted times, 99 % is the one at index 990, and 100 % is held to the
    // last index, 999.
    for (const double percent : {50.0, 99.0, 100.0})
        std::printf("%5.0f %% within %7.2f ms\n", percent,
                    times[std::min(times.size() - 1, std::size_t(double(times.size()) * percent / 100))]);
}

} // namespace

int main(int count, char** arguments) {
    alarm(90); // whatever happens
    // Text that is no number counts as 0 and is raised to 1 second.
    const std::chrono::seconds duration(std::clamp(count > 1 ? std::atoi(arguments[1]) : 30, 1, mostSeconds));
    Backend backend;
    Clients clients;
    Gather(backend, clients);

    const Ticks start = Now();
    const double before = backend.SecondsOfSocketThread();
    // The division is one of whole seconds. With 100 seats and 30 seconds, client 3 gives up at 30
    // * 3 / 100 = 0 s, client 50 at 15 s and client 99 at 29 s, so a few leave together each
    // second.
    for (std::size_t i = 0; i < clients.size(); ++i) // In each battle, one player after the other stops playing well.
        clients[i].givesUpAt = start + duration * (i % Room::capacity) / Room::capacity;
    std::vector<double> times = PlayUntil(HasResult, duration + timeToLose, clients);
    // Processor seconds per elapsed millisecond, times 1000: 1.5 s of work in 30,000 ms give 0.05,
    // printed as 5 %.
    const double share = (backend.SecondsOfSocketThread() - before) / Milliseconds(Now() - start) * 1000;

    std::printf("%td of %d players have their results\n", std::ranges::count_if(clients, HasResult, &Client::game),
                clientCount);
    Print(std::move(times));
    // Linux reports the peak in kilobytes, for the whole process.
    rusage used{};
    getrusage(RUSAGE_SELF, &used);
    std::printf("the server's thread takes %.0f %% of a processor; server and clients take %ld MB\n", share * 100,
                used.ru_maxrss / 1024);
}
