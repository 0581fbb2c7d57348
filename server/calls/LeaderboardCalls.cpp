// Calls for the leaderboards of the season and of the day. Those of tournaments are empty, because this server hosts
// none.
#include "config/EventWindows.h"
#include "config/VantorSeasons.h"
#include "protocol/NumberIn.h"
#include "server/Leaderboard.h"
#include "server/calls/Call.h"

namespace Quarrow::Local {

using namespace Protocol::Leaderboard;
using Period = Leaderboard::Period;
using View = Config::LeaderboardViewType;

namespace {

/// The main phase of the board's event at that time: none when there is no such board or phase, and all time for a
/// board without events.
std::optional<Period> PeriodOf(const Config::Data& data, const std::string& boardId, Instant time) {
    const Config::Leaderboard* board = data.leaderboards.Find(boardId);
    if (!board)
        return std::nullopt;
    const auto window = Config::GetConfigEventInfo(data, time, std::span<const std::string>(board->eventIds),
                                                   Config::EventPhases::Main, false);
    return window ? std::optional(Period{window->startTime, window->endTime}) : std::nullopt;
}

LeaderboardFetchResponse EmptyBoard() {
    return {0, {}, LeaderboardStatus::Closed, ""};
}

/// Without a number, the caller's own page.
LeaderboardFetchResponse PageOf(Call& call, const std::string& boardId, View view, Instant time,
                                std::optional<int> number) {
    const std::optional<Period> period = PeriodOf(call.Data(), boardId, time);
    if (!period)
        return EmptyBoard();
    const Leaderboard board(call.world, *call.account, boardId, *period, view);
    return board.Page(number.value_or(board.ViewersPage()));
}

LeaderboardFetchResponse ByGamer(Call& call, const LeaderboardFetchByGamerRequest& request) {
    call.Edit([](Profile::Player& player) { player.analyticsInfo->hasSeenLeaderboard = true; });
    return PageOf(call, request.leaderboardId, request.leaderboardViewType, call.world.Now(), std::nullopt);
}

LeaderboardFetchResponse ByPage(Call& call, const LeaderboardFetchByPageRequest& request) {
    return PageOf(call, request.leaderboardId, request.leaderboardViewType, call.world.Now(),
                  VEXA::NumberIn<int>(request.pageId).value_or(-1));
}

LeaderboardFetchResponse Daily(Call& call, const LeaderboardFetchByGamerRequest& request) {
    const auto today = std::chrono::floor<std::chrono::days>(call.world.Now());
    const Period period{today, today + std::chrono::days(1)};
    return Leaderboard(call.world, *call.account, "daily", period, request.leaderboardViewType).Page(0);
}

LeaderboardFetchResponse Winners(Call& call, const LeaderboardFetchWinnersRequest& request) {
    const Instant now = call.world.Now();
    const std::string season = Config::GetFirstActiveVantorSeasonLeaderboardId(call.Data(), now);
    const std::optional<Period> period = PeriodOf(call.Data(), season, now);
    if (period && request.leaderboardRequestType == LeaderboardRequestType::CurrentVantorLeaderboard)
        return PageOf(call, season, View::Global, now, 0);
    if (period && request.leaderboardRequestType == LeaderboardRequestType::PreviousVantorLeaderboard)
        return PageOf(call, season, View::Global, period->start - std::chrono::seconds(1), 0);
    return EmptyBoard();
}

} // namespace

Endpoints LeaderboardCalls() {
    using namespace Protocol_LeaderboardConstants;
    return {{LeaderboardFetchGamerUrl, ByGamer},
            {LeaderboardFetchPageUrl, ByPage},
            {LeaderboardFetchDailyUrl, Daily},
            {LeaderboardFetchWinnersUrl, Winners}};
}

} // namespace Quarrow::Local
