// Times the local server's storage with many players: its start, a sign-in, the leaderboard and the results of a
// battle. usage: storage-bench [PLAYERS]
#include "bench/ManyPlayers.h"
#include "runtime/stage/TemporaryFolder.h"
#include "server/Leaderboard.h"
#include "server/Secrets.h"
#include "server/battle/BattleResults.h"

#include <cstdio>

namespace {

using namespace Quarrow;
using namespace Quarrow::Local;
using namespace Protocol::RealTime;
using View = Config::LeaderboardViewType;

// Prints how long the step took and hands on its result, so that a timed step can also make what
// later ones need. The clock is read before the result is returned, so what the caller does with
// it isn't counted.
template <class Step>
auto Time(const char* name, Step step) {
    const auto start = std::chrono::steady_clock::now();
    auto result = step();
    std::printf("%-46s %9.2f ms\n", name,
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    return result;
}

UpdatePlayerResultRequest ReportOf(const std::string& session, int players, World& world) {
    UpdatePlayerResultRequest report(session, Config::GameMode::Vantor, Config::DateTimeUTC(0), "", {});
    // Takes every seventh device, so that the results are spread over the players: 100 results go
    // from device 0 to device 693.
    for (int player = 0; player < players; ++player) {
        UpdatePlayerResultPayload result(world.accounts.OfDevice(DeviceOf(player * 7))->GamerId(), "");
        result.updatePlayerResultVantorPayload = UpdatePlayerResultVantorPayload(player, 0, Profile::DravixStats());
        report.updatePlayerResultPayloads.push_back(result);
    }
    return report;
}

} // namespace

int main(int count, char** arguments) {
    const int players = count > 1 ? std::stoi(arguments[1]) : 100'000;
    const Testing::TemporaryFolder folder;
    const auto now = [] { return std::chrono::floor<Ticks>(std::chrono::system_clock::now()); };
    Time("adding all players", [&] {
        // This world isn't kept. The start below makes another one from the same folder, and so
        // has to deal with all that was stored here.
        AddPlayers(*WorldIn(folder.Path(), now), players);
        return players;
    });
    std::printf("%-46s %9.2f MB\n", "the file", std::filesystem::file_size(folder.Path() / "vexa.db") / 1e6);

    const auto world = Time("the start", [&] { return WorldIn(folder.Path(), now); });
    const Account& viewer = *Time("a sign-in", [&] { return world->accounts.OfDevice(DeviceOf(players / 2)); });
    const Season season = SeasonAt(world->configuration.Data(), world->Now());
    // The same call twice, to show what the first look costs beyond the later ones.
    for (const char* which : {"the first look at the leaderboard", "the next one"})
        Time(which, [&] { return Leaderboard(*world, viewer, season, View::Global).ViewersPage(); });
    Time("the first look at the region's", [&] { return Leaderboard(*world, viewer, season, View::Region).Summary(); });
    // The single result is also timed twice. Each report gets its own random session and is built
    // before the clock starts, so looking up its accounts isn't timed.
    for (const int size : {1, 1, 100}) {
        const auto report = ReportOf(RandomHex(8), size, *world);
        Time(size == 1 ? "the result of a player" : "the results of 100 players",
             [&] { return ApplyPlayerResults(*world, report, 100); });
    }
}
