/*
 * Builds the replies about one season's leaderboard from a ranking that the constructor takes
 * once. WithoutRows fills in what the replies share, including the viewer's own row, and Page and
 * Summary add their rows to it. Positions count from 0 throughout.
 */
#include "server/Leaderboard.h"

#include "config/DateTimes.h"

namespace Quarrow::Local {

using namespace Protocol::Leaderboard;

// The season is initialized first because isClosed and the ranking read it. At the very moment of
// its end it is already closed.
Leaderboard::Leaderboard(World& world, const Account& viewer, Season ownSeason, Config::LeaderboardViewType view)
    : world(world),
      season(std::move(ownSeason)),
      isClosed(world.Now() >= season.end),
      ranking(world.standings.Among(season, view, viewer)) {
    if (viewer.Whereabouts().isBanned)
        return;
    if (const std::optional<Standing> own = world.standings.Of(season, viewer))
        viewersRow = Row(ranking.PositionOf(*own), *own);
}

// The first place is a winner only once the season is closed.
LeaderboardPositionInfo Leaderboard::Row(int position, const Standing& standing) const {
    LeaderboardPositionInfo row = world.accounts.CardOf(standing.gamerId);
    row.position = position;
    row.score = standing.points;
    row.winner = isClosed && position == 0;
    return row;
}

LeaderboardFetchResponse Leaderboard::WithoutRows() const {
    LeaderboardFetchResponse response(ranking.Size(), {},
                                      isClosed ? LeaderboardStatus::Closed : LeaderboardStatus::Open, season.board);
    response.closeTime = Config::FromDateTime(season.end);
    response.requestedPlayerInfo = viewersRow;
    return response;
}

LeaderboardFetchResponse Leaderboard::Page(int number) const {
    LeaderboardFetchResponse page = WithoutRows();
    const int total = page.totalPlayers;
    // With 101 players the last page is 100 / 50 = 2. With none, -1 / 50 is 0, so page 0 is
    // accepted and has no rows.
    if (number < 0 || number > (total - 1) / pageSize)
        return page;

    int position = number * pageSize;
    for (const Standing& standing : ranking.From(position, pageSize))
        page.positions.push_back(Row(position++, standing));
    if (number > 0)
        page.prevPageId = std::to_string(number - 1);
    // The position now stands behind the last row: after the one row on page 2 of 101 players it
    // is 101, so no next page is named.
    if (position < total)
        page.nextPageId = std::to_string(number + 1);
    return page;
}

LeaderboardFetchResponse Leaderboard::ViewersPage() const {
    return Page(viewersRow ? viewersRow->position / pageSize : 0);
}

LeaderboardFetchResponse Leaderboard::Summary() const {
    LeaderboardFetchResponse summary = WithoutRows();
    for (const Standing& first : ranking.From(0, 1))
        summary.positions.push_back(Row(0, first));
    // A viewer in first place is already listed.
    if (viewersRow && viewersRow->position > 0)
        summary.positions.push_back(*viewersRow);
    return summary;
}

} // namespace Quarrow::Local
