#include "server/Leaderboard.h"

#include "config/DateTimes.h"

namespace Quarrow::Local {

using namespace Protocol::Leaderboard;

Leaderboard::Leaderboard(World& world, const Account& viewer, Season ownSeason, Config::LeaderboardViewType view)
    : world(world),
      season(std::move(ownSeason)),
      isClosed(world.Now() >= season.end),
      ranking(world.standings.Among(season, view, viewer)) {
    if (const auto own = world.standings.Of(season, viewer); own && !viewer.Whereabouts().isBanned)
        viewersPosition = Standings::PositionIn(ranking, *own);
}

LeaderboardPositionInfo Leaderboard::Row(int position) const {
    const auto& [gamerId, points, reached] = ranking[position];
    LeaderboardPositionInfo row(position, Profile::SocialBasicInfo(), points);
    row.player->gamerId = gamerId;
    row.winner = isClosed && position == 0;
    if (const std::optional<Account> account = world.accounts.Read(gamerId)) {
        const Profile::Player& profile = account->profile;
        const Profile::BasicInfo& info = *profile.basicInfo;
        row.player = Profile::SocialBasicInfo(gamerId, info.name, info.lastActivity,
                                              profile.playerPreferences->selectedAvatar, info.cityId);
        row.eligible = profile.zentideInfo->eligible;
    }
    return row;
}

LeaderboardFetchResponse Leaderboard::WithoutRows() const {
    LeaderboardFetchResponse response(int(ranking.size()), {},
                                      isClosed ? LeaderboardStatus::Closed : LeaderboardStatus::Open, season.board);
    response.closeTime = Config::FromDateTime(season.end);
    if (viewersPosition)
        response.requestedPlayerInfo = Row(*viewersPosition);
    return response;
}

LeaderboardFetchResponse Leaderboard::Page(int number) const {
    LeaderboardFetchResponse page = WithoutRows();
    const int total = page.totalPlayers;
    if (number < 0 || number > (total - 1) / pageSize)
        return page;

    const int end = std::min(total, (number + 1) * pageSize);
    for (int position = number * pageSize; position < end; ++position)
        page.positions.push_back(Row(position));
    if (number > 0)
        page.prevPageId = std::to_string(number - 1);
    if (end < total)
        page.nextPageId = std::to_string(number + 1);
    return page;
}

LeaderboardFetchResponse Leaderboard::ViewersPage() const {
    return Page(viewersPosition.value_or(0) / pageSize);
}

LeaderboardFetchResponse Leaderboard::Summary() const {
    LeaderboardFetchResponse summary = WithoutRows();
    if (!ranking.empty())
        summary.positions.push_back(Row(0));
    if (viewersPosition.value_or(0) > 0)
        summary.positions.push_back(*summary.requestedPlayerInfo);
    return summary;
}

} // namespace Quarrow::Local
