// Times how soon the local server answers what players ask of a season with very many players, over HTTP and right
// after each change that could slow it down. usage: board-bench [PLAYERS]
#include "bench/ManyPlayers.h"
#include "server/Leaderboard.h"
#include "tests/server/ServerTest.h"

#include <algorithm>
#include <cstdio>
#include <random>

namespace {

using namespace Quarrow;
using namespace Local;
using namespace Protocol::Leaderboard;
using View = Config::LeaderboardViewType;
using Clock = std::chrono::steady_clock;

// Uses the test fixture as a plain object, without a test runner: the constructor fills the world,
// and Run measures.
class Bench final : ServerTest {
public:
    explicit Bench(int players) : players(players) {
        const auto start = Clock::now();
        // The world is filled while no server of this fixture runs; Time starts one before it
        // measures.
        server.reset();
        AddPlayers(*WorldIn(folder.Path(), [this] { return clock.Utc(); }), players);
        std::printf("%d players are on the board after %.1f s\n\n%-42s %9s %9s %9s\n", players,
                    MillisecondsSince(start) / 1000, "milliseconds", "first", "typical", "worst");
    }
    ~Bench() override { server.reset(); } // whose threads ask for the time

    void Run() {
        const auto nothing = [] {};
        const auto page = [this] {
            Board("fetchbypage", LeaderboardFetchByPageRequest("season", View::Global,
                                                               std::to_string(Any(players / Leaderboard::pageSize))));
        };
        const auto ownPosition = [this] {
            Board("fetchbygamer", LeaderboardFetchByGamerRequest("season", View::Global));
        };
        const auto addPoints = [this] { server->AddPoints(Any(100)); };
        const auto rename = [this] {
            server->EditPlayer([this](Profile::Player& player) {
                player.basicInfo->name = "Player " + std::to_string(Any(players));
                player.playerPreferences->selectedAvatar = "owl";
            });
        };
        // With a million regions to draw from, nearly every move leads to a region other than the
        // present one.
        const auto move = [this] {
            server->EditPlayer([this](Profile::Player& player) {
                player.zentideInfo->regionId = "region " + std::to_string(Any(1'000'000));
            });
        };
        // The second argument runs untimed before each measured step. The rows with "after"
        // therefore time the question alone, while the last two time the change itself.
        Time("a page", nothing, page);
        Time("the own position", nothing, ownPosition);
        Time("the own position after a new result", addPoints, ownPosition);
        Time("the own position after a new name and avatar", rename, ownPosition);
        Time("the own position after a move", move, ownPosition);
        Time("adding points", nothing, addPoints);
        Time("a move", nothing, move);
    }

private:
    void TestBody() override {}

    static double MillisecondsSince(Clock::time_point start) {
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    }
    // Gives 0 to count - 1, so count must be at least 1. For the page row this means at least one
    // full page of players.
    int Any(int count) { return std::uniform_int_distribution(0, count - 1)(random); }

    template <class In>
    void Board(const std::string& call, const In& request) {
        // Keeps a reply that covers just a part of the players from passing as a fast one.
        if (Call<LeaderboardFetchResponse>("leaderboard/" + call, request).totalPlayers != players)
            throw std::runtime_error("The board isn't whole");
    }

    /// The first time is that of a server that has just been started. Each is for another player.
    template <class Prepare, class Step>
    void Time(const char* name, const Prepare& prepare, const Step& step) {
        // Every row gets a fresh start, so its "first" column doesn't profit from what earlier
        // rows have warmed up.
        Restart();
        std::vector<double> times;
        while (times.size() < 300) {
            // Picks a number below the player count; a sign-in that added somebody would break the
            // total that Board checks.
            device = {.token = DeviceOf(Any(players))};
            SignIn();
            prepare();
            // The clock starts after the sign-in and the preparation, which would otherwise hide
            // the cost of the step.
            const auto start = Clock::now();
            step();
            times.push_back(MillisecondsSince(start));
        }
        // Must be taken before sorting, which loses the order. Afterwards index 150 of 300 is the
        // typical time, and the last is the worst.
        const double first = times[0];
        std::ranges::sort(times);
        // The widths differ from the heading's, but the columns meet: 44 + 1 + 7 and 42 + 1 + 9
        // both end at 52.
        std::printf("%-44s %7.2f   %7.2f   %7.2f\n", name, first, times[times.size() / 2], times.back());
    }

    const int players;
    // Default seeding gives the same sequence of draws in each run, which keeps runs comparable.
    std::mt19937 random;
};

} // namespace

int main(int count, char** arguments) {
    Bench(count > 1 ? std::stoi(arguments[1]) : 100'000).Run();
}
