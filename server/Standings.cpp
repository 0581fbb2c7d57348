/*
 * Keeps the points of each season in the database, and sorted rankings of a few seasons in memory.
 * Among loads a season on demand, with one ranking for each place; Add stores the new total and,
 * if that season is loaded, moves the player within it. When a player moves or a change is undone,
 * the memory is dropped and filled again on the next demand.
 */
#include "server/Standings.h"

#include "config/DateTimes.h"
#include "config/EventWindows.h"
#include "config/VantorSeasons.h"

#include <set>

namespace Quarrow::Local {

using View = Config::LeaderboardViewType;

namespace {

constexpr std::size_t mostSeasonsLoaded = 2; // the running one and the one before

std::set<std::string> PlacesOf(const Whereabouts& player) {
    // Being a set, it names a place once even if two views share it; otherwise Add would enter the
    // player twice. Somebody banned has no places, and so enters no ranking.
    std::set<std::string> places;
    if (!player.isBanned)
        for (const View view : {View::Global, View::Region, View::Country, View::State, View::City})
            places.insert(player.PlaceIn(view));
    return places;
}

} // namespace

Season SeasonAt(const Config::Data& config, Instant time) {
    const Config::VantorSeason* season = GetFirstActiveVantorSeason(config, time);
    if (!season) {
        // At 15:30 this gives the day from its midnight to the next. The start is part of the key,
        // so days with the same empty id don't mix.
        const auto day = std::chrono::floor<std::chrono::days>(time);
        return {"", day, day + std::chrono::days(1)};
    }
    const auto window = GetConfigEventInfo(config, time, season->eventId, Config::EventPhases::Main, false);
    return {season->leaderboardId, window->startTime, window->endTime};
}

Standings::Standings(Database& database, Accounts& accounts) : database(database) {
    // Loaded rankings are sorted by place, so they no longer fit when a player moves. The callback
    // holds `this`, and must not be called after this object is gone.
    accounts.onMove = [this] { loaded.clear(); };
}

Standings::SeasonKey Standings::KeyOf(const Season& season) {
    return {season.board, Config::FromDateTime(season.start).epochSeconds};
}

std::optional<Standings::Standing> Standings::Of(const Season& season, const Account& account) const {
    const auto& [board, start] = KeyOf(season);
    for (const auto& [points, number] : database.Rows<std::int64_t, std::int64_t>(
             "SELECT points, number FROM season_points WHERE board = ?1 AND start = ?2 AND player = ?3",
             {board, start, account.GamerId()}))
        return Standing{account.GamerId(), points, number};
    return std::nullopt;
}

void Standings::Add(const Season& season, const Account& account, std::int64_t points) {
    const SeasonKey key = KeyOf(season);
    database.Transact([&] {
        // Read before the row is replaced, because the old points and number are needed for the
        // new total and to find the old entry.
        const std::optional<Standing> before = Of(season, account);
        // The row is replaced, so that it has the highest number.
        database.Run("INSERT OR REPLACE INTO season_points (board, start, player, points) VALUES (?1, ?2, ?3, ?4)",
                     {key.first, key.second, account.GamerId(), points + (before ? before->points : 0)});
        // An undone transaction restores the rows but not the rankings, so these are dropped.
        database.OnUndo([this] { loaded.clear(); });
        const auto rankings = loaded.find(key);
        if (rankings == loaded.end())
            return;
        // Read back for the number that the database gave to the new row. With 30 points before
        // and 20 added, the entry for 30 is erased and one for 50 inserted.
        const Standing now = Of(season, account).value();
        for (const std::string& place : PlacesOf(account.Whereabouts())) {
            Ranking& ranking = rankings->second[place];
            if (before)
                ranking.erase(ranking.begin() + PositionIn(ranking, *before));
            ranking.insert(ranking.begin() + PositionIn(ranking, now), now);
        }
    });
}

const Standings::Ranking& Standings::Among(const Season& season, View view, const Account& account) {
    const SeasonKey key = KeyOf(season);
    auto rankings = loaded.find(key);
    if (rankings == loaded.end()) {
        // Drops both loaded seasons, not just the older, which also ends references that were
        // returned before.
        if (loaded.size() == mostSeasonsLoaded)
            loaded.clear();
        rankings = loaded.emplace(key, Load(key)).first;
    }
    // A place where nobody has points yet gets an empty ranking here.
    return rankings->second[account.Whereabouts().PlaceIn(view)];
}

Standings::Rankings Standings::Load(const SeasonKey& season) const {
    Rankings rankings;
    for (const auto& [gamerId, points, number, region, country, state, city] :
         database.Rows<std::string, std::int64_t, std::int64_t, std::string, std::string, std::string, std::string>(
             "SELECT player, points, number, region, country, state, city FROM season_points"
             " JOIN players ON players.id = player WHERE board = ?1 AND start = ?2 AND NOT banned",
             {season.first, season.second}))
        for (const std::string& place : PlacesOf({false, region, country, state, city}))
            rankings[place].push_back({gamerId, points, number});
    // Add and PositionIn search by halves, so each ranking must be in this order from the start.
    for (auto& [place, ranking] : rankings)
        std::ranges::sort(ranking, {}, &Standing::Order);
    return rankings;
}

int Standings::PositionIn(const Ranking& ranking, const Standing& standing) {
    // Among 50, 30 and 10 points, the entry with 30 is at 1, and somebody unlisted with 40 would
    // be at 1 too. Points are negated in Order, so more points come first.
    return int(std::ranges::lower_bound(ranking, standing.Order(), {}, &Standing::Order) - ranking.begin());
}

} // namespace Quarrow::Local
