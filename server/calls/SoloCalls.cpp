// The call that reports the result of a solo game. It doesn't contain the player's inputs, so the server has to trust
// the result.
#include "config/DateTimes.h"
#include "protocol/protocol_game.h"
#include "server/calls/Call.h"

namespace Quarrow::Local {

using namespace Protocol::Game;

namespace {

constexpr std::size_t mostIdBytes = 64;
constexpr int gamesUntilRateUs = 10, mostGamesKept = 256;

bool IsPossible(const GameSoloAddResultRequest& result) {
    const std::string& id = result.gameSessionID;
    return result.score >= 0 && result.level >= 0 && !id.empty() && id.size() <= mostIdBytes
           && std::ranges::all_of(id, [](char one) { return one > ' ' && one <= '~'; });
}

/// False if it is known already. Only the latest games of a player are kept.
bool Keep(const GameSoloAddResultRequest& result, const std::string& gamerId, Config::DateTimeUTC now, Database& data) {
    if (data.Run("INSERT OR IGNORE INTO solo_games (player, session, score, level, time) VALUES (?1, ?2, ?3, ?4, ?5)",
                 {gamerId, result.gameSessionID, result.score, result.level, now.epochSeconds})
        == 0)
        return false;
    data.Run("DELETE FROM solo_games WHERE player = ?1 AND time <"
             " (SELECT time FROM solo_games WHERE player = ?1 ORDER BY time DESC LIMIT 1 OFFSET ?2)",
             {gamerId, mostGamesKept - 1});
    return true;
}

void Count(const GameSoloAddResultRequest& result, Profile::AnalyticsInfo& info) {
    info.previousSoloGameId = result.gameSessionID;
    info.previousSoloGameLevel = result.level;
    info.previousSoloGameScore = result.score;
    info.soloGameCount = info.soloGameCount.value_or(0) + 1;
}

void CountTowardRating(Profile::RateUs& rateUs) {
    if (!rateUs.hasRated && !rateUs.hasPressedDontAskAgain && !rateUs.showRateUs)
        rateUs.showRateUs = ++rateUs.rateUsChecks["soloGames"] >= gamesUntilRateUs;
}

GameSoloAddResultResponse AddResult(Call& call, const GameSoloAddResultRequest& request) {
    GameSoloAddResultResponse response(IsPossible(request));
    if (!response.success) {
        response.message = "No game ends like that";
        return response;
    }
    World& world = call.world;
    const Config::DateTimeUTC now = Config::FromDateTime(world.Now());
    world.database.Transact([&] {
        // After a renewal of the session the same game comes under another request id.
        if (!Keep(request, call.account->GamerId(), now, world.database))
            return;
        call.Edit([&](Profile::Player& player) {
            player.basicInfo->lastActivity = now;
            Count(request, *player.analyticsInfo);
            CountTowardRating(*player.rateUsConfig);
        });
    });
    return response;
}

} // namespace

Endpoints SoloCalls() {
    return {{Protocol_GameConstants::GameSolo_AddResultUrl, AddResult}};
}

} // namespace Quarrow::Local
