// Calls for the leaderboards of the running season and of the cups.
#include "protocol/NumberIn.h"
#include "server/Leaderboard.h"
#include "server/calls/Call.h"
#include "server/cup/CupResults.h"

namespace Quarrow::Local {

using namespace Protocol::Leaderboard;
using View = Config::LeaderboardViewType;

namespace {

// Given in place of a refusal when there is no board to show.
LeaderboardFetchResponse EmptyBoard() {
    return {0, {}, LeaderboardStatus::Closed, ""};
}

// The season follows from the time, so an earlier instant gives the board of an earlier season.
// The caller's account must be set.
Leaderboard BoardAt(Call& call, Instant time, View view) {
    return {call.world, *call.account, SeasonAt(call.Data(), time), view};
}

/// None unless this is the leaderboard of the running season.
std::optional<Leaderboard> RunningBoard(Call& call, const std::string& id, View view) {
    // Read once, so that the season whose id is compared and the season of the board are the same
    // even when one ends during the call.
    const Instant now = call.world.Now();
    return SeasonAt(call.Data(), now).board == id ? std::optional(BoardAt(call, now, view)) : std::nullopt;
}

LeaderboardFetchResponse ByGamer(Call& call, const LeaderboardFetchByGamerRequest& request) {
    // Comes before the id is looked at, so asking for a board that isn't running counts as having
    // seen one too.
    call.world.database.TransactWithoutWaiting(
        [&] { call.Edit([](Profile::Player& player) { player.analyticsInfo->hasSeenLeaderboard = true; }); });
    const auto board = RunningBoard(call, request.leaderboardId, request.leaderboardViewType);
    return board ? board->ViewersPage() : EmptyBoard();
}

LeaderboardFetchResponse ByPage(Call& call, const LeaderboardFetchByPageRequest& request) {
    const auto board = RunningBoard(call, request.leaderboardId, request.leaderboardViewType);
    // The page id comes as text. What can't be read as an int becomes -1 and so isn't mistaken for
    // page 0.
    return board ? board->Page(VEXA::NumberIn<int>(request.pageId).value_or(-1)) : EmptyBoard();
}

/// For the home screen, which shows the leader and the player.
LeaderboardFetchResponse Daily(Call& call, const LeaderboardFetchByGamerRequest& request) {
    // The id in the request isn't compared with anything: this is the board of the present season
    // in any case.
    return BoardAt(call, call.world.Now(), request.leaderboardViewType).Summary();
}

LeaderboardFetchResponse Winners(Call& call, const LeaderboardFetchWinnersRequest& request) {
    const Instant now = call.world.Now();
    // There is no default: a given event id leaves the switch, as would a value that isn't listed,
    // and both end at the lookup in the cups below.
    switch (request.leaderboardRequestType) {
    case LeaderboardRequestType::CurrentVantorLeaderboard:
        return BoardAt(call, now, View::Global).Page(0);
    case LeaderboardRequestType::PreviousVantorLeaderboard:
        // One second before the running season began, whatever the length of the season before it.
        // If this one started at 00:00:00, the board is that of 23:59:59 the day before.
        return BoardAt(call, SeasonAt(call.Data(), now).start - std::chrono::seconds(1), View::Global).Page(0);
    case LeaderboardRequestType::GlobalZentideLeaderboard:
        return BoardOf(WinnersOfLatestCup(call.world.database), call.account->GamerId(), std::nullopt);
    case LeaderboardRequestType::LocalZentideLeaderboard:
        // Differs from the global board only in the city, which is the one in the caller's
        // profile.
        return BoardOf(WinnersOfLatestCup(call.world.database), call.account->GamerId(), call.Player().location->city);
    case LeaderboardRequestType::GivenLeaderbordEventId:
        break;
    }
    // An event for which the cups have no board gives the empty, closed one.
    return call.cups.BoardFor(call.account->GamerId(), request.leaderboardEventId).value_or(EmptyBoard());
}

} // namespace

Endpoints LeaderboardCalls() {
    using namespace Protocol_LeaderboardConstants;
    // ByGamer and Daily take the same type of request, so only the path tells them apart.
    return {{LeaderboardFetchGamerUrl, ByGamer},
            {LeaderboardFetchPageUrl, ByPage},
            {LeaderboardFetchDailyUrl, Daily},
            {LeaderboardFetchWinnersUrl, Winners}};
}

} // namespace Quarrow::Local
