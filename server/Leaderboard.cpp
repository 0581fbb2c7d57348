#include "server/Leaderboard.h"

#include "config/DateTimes.h"

namespace Quarrow::Local {

using namespace Protocol::Leaderboard;
using View = Config::LeaderboardViewType;

namespace {

std::string PlaceOf(const Profile::Player& player, View view) {
    switch (view) {
    case View::Region:
        return player.zentideInfo->regionId;
    case View::Country:
        return player.location->country;
    case View::State:
        return player.location->state;
    case View::City:
    case View::County:
        return player.location->locId;
    default:
        return "";
    }
}

const SoloResult* BestOf(const Account& account, Leaderboard::Period period) {
    const SoloResult* best = nullptr;
    for (const SoloResult& result : account.soloResults) {
        const Instant time = Config::ToDateTime(Config::DateTimeUTC(result.time));
        if (period.start <= time && time < period.end && (!best || result.score > best->score))
            best = &result;
    }
    return best;
}

} // namespace

Leaderboard::Leaderboard(const World& world, const Account& viewer, std::string id, Period period, View view)
    : id(std::move(id)), period(period), isClosed(world.Now() >= period.end) {
    for (const Account& account : world.accounts.All())
        if (account.profile.basicInfo->banState != Profile::BanState::Banned
            && PlaceOf(account.profile, view) == PlaceOf(viewer.profile, view))
            if (const SoloResult* best = BestOf(account, period))
                entries.push_back({&account, best});
    std::ranges::stable_sort(entries, {},
                             [](const Entry& entry) { return std::pair(-entry.best->score, entry.best->time); });
    if (const auto own = std::ranges::find(entries, &viewer, &Entry::account); own != entries.end())
        viewersPosition = int(own - entries.begin());
}

LeaderboardPositionInfo Leaderboard::Row(int position) const {
    const Entry& entry = entries[position];
    const Profile::Player& player = entry.account->profile;
    const Profile::BasicInfo& info = *player.basicInfo;
    LeaderboardPositionInfo row(position,
                                Profile::SocialBasicInfo(info.gamerId, info.name, info.lastActivity,
                                                         player.playerPreferences->selectedAvatar, info.cityId),
                                entry.best->score);
    row.winner = isClosed && position == 0;
    row.eligible = player.zentideInfo->eligible;
    return row;
}

LeaderboardFetchResponse Leaderboard::Page(int number) const {
    const int total = int(entries.size());
    LeaderboardFetchResponse page(total, {}, isClosed ? LeaderboardStatus::Closed : LeaderboardStatus::Open, id);
    if (period.end != MaxInstant)
        page.closeTime = Config::FromDateTime(period.end);
    if (viewersPosition)
        page.requestedPlayerInfo = Row(*viewersPosition);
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

} // namespace Quarrow::Local
