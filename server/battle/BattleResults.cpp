/*
 * Writes the outcome of matches to the database and answers with the players' standings.
 * ApplyPlayerResults refuses impossible reports, then works in one transaction with two passes:
 * the first adds the points, the second reads the positions and stores them with the profiles. The
 * rows in battle_results also serve as memory, from which a repeated report gets its old answer.
 * ApplyGameResult numbers the finished matches and uses these numbers to drop the oldest.
 */
#include "server/battle/BattleResults.h"

#include "config/DateTimes.h"
#include "config/RuleSets.h"
#include "engine/LevelController.h"
#include "protocol/Encodings.h"

namespace Quarrow::Local {

using namespace Protocol::RealTime;
using Config::GameMode;
using View = Config::LeaderboardViewType;

namespace {

using Info = UpdatePlayerResultLeaderboardInfo;

constexpr std::int64_t mostMatchesKept = 256;

// The later steps use the result and its statistics without a check, so both must be present here.
// With 4 players at the start, the positions 0 to 3 pass. A request without players passes as
// well.
bool IsPossible(const UpdatePlayerResultRequest& request, int playersAtStart) {
    return request.gameMode == GameMode::Vantor
           && std::ranges::all_of(request.updatePlayerResultPayloads, [&](const UpdatePlayerResultPayload& player) {
                  const auto& result = player.updatePlayerResultVantorPayload;
                  return result && result->dravixStats && 0 <= result->position && result->position < playersAtStart;
              });
}

/// What the player was told when the result came for the first time.
std::optional<Info> EarlierInfo(const std::string& sessionId, const std::string& gamerId, Database& database) {
    // The loop returns with the first row. No row means that this result is new.
    for (const auto& [points, position] : database.Rows<std::int64_t, std::int64_t>(
             "SELECT points, position FROM battle_results WHERE session = ?1 AND player = ?2", {sessionId, gamerId}))
        return Info(points, int(position));
    return std::nullopt;
}

/// The level depends on the steps that the game has lasted, or on the rows that were cleared.
int LevelAtEnd(const UpdatePlayerResultVantorPayload& result, const Vexa::Engine::DravixData& rules) {
    const Profile::DravixStats& clears = *result.dravixStats;
    const bool countsSteps = rules.levelMode == Vexa::Engine::LevelMode::StepsPerLevel;
    // Each kind of clear counts with its number of rows: 2 dravixes, 1 double and 3 singles make 8
    // + 2 + 3 = 13. A missing last step counts as 0 and leaves the starting level.
    int left = countsSteps ? result.lastEngineStep.value_or(0)
                           : 4 * clears.dravixes + 3 * clears.threeLineClears + 2 * clears.twoLineClears
                                 + clears.singleLineClears;
    // The controller just counts calls of Advance, so it serves for rows as well when it is given
    // the rows per level.
    Vexa::Engine::StepsLevelController levels(rules.maxLevel, countsSteps ? rules.stepsPerLevel : rules.linesPerLevel,
                                              rules.fallSpeedPerLevel);
    levels.CheckStartingLevel();
    // Stops at the highest level, as further steps of a long game can't change the outcome.
    for (; left > 0 && levels.Level() < levels.MaxLevel(); --left)
        levels.Advance();
    return levels.Level();
}

void Count(const std::string& sessionId, int score, int level, Profile::AnalyticsInfo& info) {
    info.previousVantorGameId = sessionId;
    info.previousVantorGameLevel = level;
    info.previousVantorGameScore = score;
    // The first battle turns an empty count into 1 and leaves hasPlayedAgain false; the second
    // makes it 2 and true.
    info.vantorGameCount = info.vantorGameCount.value_or(0) + 1;
    info.hasPlayedAgain = info.vantorGameCount > 1;
}

/// The player's standing in the season, with the statistics of this battle.
Profile::Leaderboard ProfileEntryOf(const Account& account, const Season& season,
                                    const UpdatePlayerResultVantorPayload& result, Standings& standings) {
    // There must be a standing by now, or value() throws. The first pass of ApplyPlayerResults has
    // added the points of this account before.
    const Standing own = standings.Of(season, account).value();
    const Ranking global = standings.Among(season, View::Global, account);
    const int position = global.PositionOf(own);
    Profile::Leaderboard shown(season.board, global.Size(), position, false, own.points);
    shown.zentStats = Profile::ZentideStatsField(account.profile.location->city, 0, 0, result.score, position,
                                                 standings.Among(season, View::City, account).PositionOf(own),
                                                 result.dravixStats, VEXA::NameOf(GameMode::Vantor));
    return shown;
}

Info Keep(const UpdatePlayerResultRequest& request, const UpdatePlayerResultPayload& player, const Season& season,
          const Vexa::Engine::DravixData& rules, World& world) {
    // Only players whose account was found in the first pass get here, so the pointer isn't null.
    const Account& account = *world.accounts.Find(player.playerID);
    const UpdatePlayerResultVantorPayload& result = *player.updatePlayerResultVantorPayload;
    const Profile::Leaderboard shown = ProfileEntryOf(account, season, result, world.standings);
    world.accounts.Edit(account, [&](Account& edited) {
        edited.profile.basicInfo->lastActivity = Config::FromDateTime(world.Now());
        edited.profile.leaderboards[season.board] = shown;
        Count(request.gameSessionID, result.score, LevelAtEnd(result, rules), *edited.profile.analyticsInfo);
    });

    // The row holds the report of this one player, without the others who were in the same
    // request.
    const UpdatePlayerResultRequest alone(request.gameSessionID, request.gameMode, request.gameStartTime,
                                          request.engineHash, {player});
    // Points and position are stored as they were told, so that EarlierInfo can repeat them even
    // after the standings have moved on.
    world.database.Run("INSERT INTO battle_results (session, player, report, points, position)"
                       " VALUES (?1, ?2, ?3, ?4, ?5)",
                       {request.gameSessionID, player.playerID,
                        Database::Bytes{VEXA::Encode(VEXA::Encoding::Compact, alone)}, shown.yourScore,
                        shown.yourPlacement});
    return {shown.yourScore, shown.yourPlacement};
}

} // namespace

UpdatePlayerResultResponse ApplyPlayerResults(World& world, const UpdatePlayerResultRequest& request,
                                              int playersAtStart) {
    UpdatePlayerResultResponse response(IsPossible(request, playersAtStart));
    if (!response.success) {
        response.message = "No battle ends like that";
        return response;
    }
    const Config::Data& config = world.configuration.Data();
    const Season season = SeasonAt(config, world.Now());
    const auto rules = CreateDravixData(config, config.settings->defaultDravixDataVantor);
    response.leaderboardInfo.Renew();
    // Points, profiles and rows are written together. If one player's part throws, a second
    // attempt finds no row and counts everybody anew, without doubled points.
    world.database.Transact([&] {
        std::vector<const UpdatePlayerResultPayload*> added;
        for (const UpdatePlayerResultPayload& player : request.updatePlayerResultPayloads) {
            const Account* account = world.accounts.Find(player.playerID);
            if (!account) // a bot
                continue;
            // This has to come before the points are added, or a repeated report would bring them
            // twice.
            if (const auto info = EarlierInfo(request.gameSessionID, player.playerID, world.database)) {
                response.leaderboardInfo[player.playerID] = *info;
                continue;
            }
            // With 8 players at the start, position 0 brings 8 points and position 7 brings 1. The
            // check in IsPossible keeps this from falling below 1.
            world.standings.Add(season, *account, playersAtStart - player.updatePlayerResultVantorPayload->position);
            added.push_back(&player);
        }
        for (const UpdatePlayerResultPayload* player : added) // Their positions are known once all have their points.
            response.leaderboardInfo[player->playerID] = Keep(request, *player, season, *rules, world);
    });
    return response;
}

UpdateGameResultResponse ApplyGameResult(World& world, const UpdateGameResultRequest& request) {
    UpdateGameResultResponse response(request.gameMode == GameMode::Vantor || request.gameMode == GameMode::Zentide);
    if (!response.success) {
        response.message = "That was no match";
        return response;
    }
    Database& database = world.database;
    database.Transact([&] {
        // The number is one more than the highest so far, and 1 in an empty table, so it gives the
        // order of arrival.
        database.Run("INSERT OR IGNORE INTO battles (session, report, number)"
                     " VALUES (?1, ?2, (SELECT ifnull(max(number), 0) + 1 FROM battles))",
                     {request.gameSessionID, Database::Bytes{VEXA::Encode(VEXA::Encoding::Compact, request)}});
        const auto [latest] = database.Rows<std::int64_t>("SELECT max(number) FROM battles")[0];
        // The results go first, because their sessions are looked up in battles. When the latest
        // number is 300, those up to 44 are dropped and 45 to 300 stay, which makes 256. Up to 256
        // matches, the bound is 0 or less and nothing is dropped.
        for (const Database::Sql forget : {Database::Sql("DELETE FROM battle_results WHERE session IN"
                                                         " (SELECT session FROM battles WHERE number <= ?1)"),
                                           Database::Sql("DELETE FROM cup_results WHERE session IN"
                                                         " (SELECT session FROM battles WHERE number <= ?1)"),
                                           Database::Sql("DELETE FROM battles WHERE number <= ?1")})
            database.Run(forget, {latest - mostMatchesKept});
    });
    return response;
}

} // namespace Quarrow::Local
