// The call that reports the result of a solo game. It doesn't contain the player's inputs, so the server has to trust
// the result.
#include "config/DateTimes.h"
#include "protocol/protocol_game.h"
#include "server/calls/Call.h"

namespace Quarrow::Local {

using namespace Protocol::Game;

namespace {

constexpr std::size_t mostIdBytes = 64;
constexpr int gamesUntilRateUs = 10;

bool IsPossible(const GameSoloAddResultRequest& result) {
    const std::string& id = result.gameSessionID;
    return result.score >= 0 && result.level >= 0 && !id.empty() && id.size() <= mostIdBytes
           && std::ranges::all_of(id, [](char one) { return one > ' ' && one <= '~'; });
}

void Count(const SoloResult& result, Profile::AnalyticsInfo& info) {
    info.previousSoloGameId = result.gameId;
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
    // After a renewal of the session the same game comes under another request id.
    const std::string& id = request.gameSessionID;
    if (std::ranges::count(call.account->soloResults, id, &SoloResult::gameId) > 0)
        return response;

    const Config::DateTimeUTC now = Config::FromDateTime(call.world.Now());
    const SoloResult result{id, request.score, request.level, now.epochSeconds};
    call.world.accounts.Edit(*call.account, [&](Account& account) {
        account.Add(result);
        account.profile.basicInfo->lastActivity = now;
        Count(result, *account.profile.analyticsInfo);
        CountTowardRating(*account.profile.rateUsConfig);
    });
    return response;
}

} // namespace

Endpoints SoloCalls() {
    return {{Protocol_GameConstants::GameSolo_AddResultUrl, AddResult}};
}

} // namespace Quarrow::Local
