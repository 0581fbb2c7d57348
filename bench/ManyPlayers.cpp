/*
 * Opens a server's data in a folder and fills it with numbered players, whose tokens DeviceOf can
 * build again from the number alone.
 */
#include "bench/ManyPlayers.h"

#include "server/storage/Tables.h"

namespace Quarrow::Local {

std::unique_ptr<World> WorldIn(const std::filesystem::path& folder, std::function<Instant()> now) {
    return std::unique_ptr<World>(
        new World{std::move(now), Configuration(CONTENT "/config.bin", ""), Database(folder / "vexa.db", Tables)});
}

std::string DeviceOf(int player) {
    return "the device of player " + std::to_string(player);
}

void AddPlayers(World& world, int players) {
    const Season season = SeasonAt(world.configuration.Data(), world.Now());
    world.database.Transact([&] {
        for (int player = 0; player < players; ++player) {
            const Account& account =
                world.accounts.Add(DeviceOf(player), NewAccount(world.configuration.Data(), Config::DateTimeUTC(0)));
            // Points run from 1 to 997 and then repeat: players 0 and 997 both get 1.
            world.standings.Add(season, account, 1 + player % 997);
        }
    });
}

} // namespace Quarrow::Local
