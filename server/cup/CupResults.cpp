/*
 * Stores the outcome of a cup in the database and in the players' profiles, as one transaction.
 * The winners replace those of the cup before, then each player's report is inserted, and a new
 * row is what lets the profile be edited. The winners' rows are later read back in the order of
 * their positions. The ranking must come with positions that count from zero, as Cups::Close
 * assigns them.
 */
#include "server/cup/CupResults.h"

#include "config/DateTimes.h"
#include "protocol/Encodings.h"

#include <ranges>

namespace Quarrow::Local {

using namespace Protocol::RealTime;

namespace {

/// The player's place among all who have played, with the statistics of this game.
Profile::Leaderboard ProfileEntryOf(const Cups::Row& own, const Cup& cup, const Cups::Rows& ranking,
                                    const UpdatePlayerResultZentidePayload& result) {
    const std::string& city = own.player->cityName;
    // Positions count from zero, so the position is also the number of rows ahead. At position 2,
    // rows 0 and 1 are taken, and if one of them shares the city, the place in the city is 1.
    const auto better = ranking | std::views::take(own.position);
    const auto betterInCity =
        std::ranges::count(better, city, [](const Cups::Row& row) { return row.player->cityName; });
    const Config::DravixData& rules = cup.config->dravixDatas.at(cup.event.dravixDataId);
    const auto gates = std::int32_t(cup.config->trialsDatas.at(rules.trialsDataID).gates.size());
    Profile::Leaderboard entry(cup.event.zentideEventId, std::int32_t(ranking.size()), own.position, true,
                               result.score);
    entry.zentStats = Profile::ZentideStatsField(city, gates, result.lastTrialGate, result.score, own.position,
                                                 std::int32_t(betterInCity), result.dravixStats,
                                                 VEXA::NameOf(Config::GameMode::Zentide));
    return entry;
}

void KeepWinners(const Cups::Rows& ranking, Database& database) {
    // The table holds one cup at a time, so a cup that nobody has won leaves it empty. The
    // caller's transaction brings the old winners back if an insert fails.
    database.Run("DELETE FROM cup_winners");
    for (const Cups::Row& row : ranking)
        if (row.winner.value())
            database.Run("INSERT INTO cup_winners (position, player) VALUES (?1, ?2)",
                         {row.position, Database::Bytes{VEXA::Encode(VEXA::Encoding::Compact, row)}});
}

} // namespace

void ApplyCupResults(World& world, const Cup& cup, const UpdatePlayerResultRequest& results,
                     const Cups::Rows& ranking) {
    world.database.Transact([&] {
        KeepWinners(ranking, world.database);
        for (const UpdatePlayerResultPayload& player : results.updatePlayerResultPayloads) {
            // Bots have no account, and without a row in the ranking there is no position to
            // store.
            const Account* const account = world.accounts.Find(player.playerID);
            const auto own =
                std::ranges::find(ranking, player.playerID, [](const auto& row) { return row.player->gamerId; });
            if (!account || own == ranking.end())
                continue;
            // The report is cut down to this one player, so that each row can be decoded without
            // the others.
            const UpdatePlayerResultRequest alone(results.gameSessionID, results.gameMode, results.gameStartTime,
                                                  results.engineHash, {player});
            // The insert doubles as the check for repeats. When the row is already there, nothing
            // changes and 0 comes back, so the game isn't counted again below.
            if (world.database.Run("INSERT OR IGNORE INTO cup_results (session, player, report) VALUES (?1, ?2, ?3)",
                                   {results.gameSessionID, player.playerID,
                                    Database::Bytes{VEXA::Encode(VEXA::Encoding::Compact, alone)}})
                == 0)
                continue;
            const Profile::Leaderboard entry =
                ProfileEntryOf(*own, cup, ranking, *player.updatePlayerResultZentidePayload);
            world.accounts.Edit(*account, [&](Account& edited) {
                edited.profile.basicInfo->lastActivity = Config::FromDateTime(world.Now());
                edited.profile.leaderboards[entry.leaderboardId] = entry;
                std::optional<std::int32_t>& games = edited.profile.analyticsInfo->zentideGameCount;
                // A missing count is taken as 0, so the first cup makes it 1.
                games = games.value_or(0) + 1;
            });
        }
    });
}

Cups::Rows WinnersOfLatestCup(Database& database) {
    Cups::Rows winners;
    for (const auto& [player] : database.Rows<std::string>("SELECT player FROM cup_winners ORDER BY position"))
        winners.push_back(VEXA::Decode<Cups::Row>(VEXA::Encoding::Compact, player));
    return winners;
}

} // namespace Quarrow::Local
