/*
 * Adds up each player's points per season in season_points and keeps the rankings of their places
 * in step. Add writes the new total and ranks the player anew in all their places. A change of
 * whereabouts comes in through the onMove callback and ends in Move, which touches only the places
 * that differ. Both get their rankings from RankingToChange, which creates one on first use,
 * whereas Among only looks one up.
 */
#include "server/players/Standings.h"

#include "config/DateTimes.h"
#include "config/EventWindows.h"
#include "config/VantorSeasons.h"

namespace Quarrow::Local {

using View = Config::LeaderboardViewType;

namespace {

// A banned player has no places. A change from not banned to banned therefore makes Move take them
// out of every place they were in, and the reverse puts them back.
std::set<std::string> PlacesOf(const Whereabouts& player) {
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
        // At 17:20, this gives the midnight before and the one after. As the board is empty, only
        // the start tells one such day from another in a SeasonKey.
        const auto day = std::chrono::floor<std::chrono::days>(time);
        return {"", day, day + std::chrono::days(1)};
    }
    const auto window = GetConfigEventInfo(config, time, season->eventId, Config::EventPhases::Main, false);
    return {season->leaderboardId, window->startTime, window->endTime};
}

Standings::Standings(Database& database, Accounts& accounts) : database(database) {
    // The callback keeps a pointer to this object, which therefore has to stay in place as long as
    // accounts may call it.
    accounts.onMove = [this](const std::string& gamerId, const Whereabouts& from, const Whereabouts& to) {
        Move(gamerId, PlacesOf(from), PlacesOf(to));
    };
}

Standings::SeasonKey Standings::KeyOf(const Season& season) {
    return {season.board, Config::FromDateTime(season.start).epochSeconds};
}

std::optional<Standing> Standings::Of(const Season& season, const Account& account) const {
    return Of(KeyOf(season), account.GamerId());
}

std::optional<Standing> Standings::Of(const SeasonKey& season, const std::string& gamerId) const {
    // The table is unique by board, start and player, so there is at most one row to return.
    for (const auto& [points, number] : database.Rows<std::int64_t, std::int64_t>(
             "SELECT points, number FROM season_points WHERE board = ?1 AND start = ?2 AND player = ?3",
             {season.first, season.second, gamerId}))
        return Standing{gamerId, points, number};
    return std::nullopt;
}

void Standings::Add(const Season& season, const Account& account, std::int64_t points) {
    const SeasonKey key = KeyOf(season);
    const Places places = PlacesOf(account.Whereabouts());
    database.Transact([&] {
        // Read before the row is replaced, because the rankings find the old entry by its points
        // and number, and both are gone afterwards. With 40 points as number 7, 25 more remove
        // (40, 7) and add 65 under a new number.
        const std::optional<Standing> before = Of(season, account);
        // The row is replaced, so that it has the highest number.
        database.Run("INSERT OR REPLACE INTO season_points (board, start, player, points) VALUES (?1, ?2, ?3, ?4)",
                     {key.first, key.second, account.GamerId(), points + (before ? before->points : 0)});
        // Read back, because the database chooses the number.
        const Standing now = Of(season, account).value();
        for (const std::string& place : places) {
            Ranking ranking = RankingToChange(key, place);
            if (before)
                ranking.Remove(*before);
            ranking.Add(now);
        }
    });
}

void Standings::Move(const std::string& gamerId, const Places& from, const Places& to) {
    // Rows collects its whole result first, so the loop may add rows to this table.
    for (const auto& [board, start] :
         database.Rows<std::string, std::int64_t>("SELECT DISTINCT board, start FROM rankings")) {
        const SeasonKey season(board, start);
        const std::optional<Standing> own = Of(season, gamerId);
        if (!own)
            continue;
        // From Auckland to Wellington in the same country, only the cities change. Points and
        // number stay as they were, so the player keeps their turn among equals.
        for (const std::string& place : from)
            if (!to.contains(place))
                RankingToChange(season, place).Remove(*own);
        for (const std::string& place : to)
            if (!from.contains(place))
                RankingToChange(season, place).Add(*own);
    }
}

Ranking Standings::Among(const Season& season, View view, const Account& account) const {
    return {database, IdOf(KeyOf(season), account.Whereabouts().PlaceIn(view))};
}

/// 0 if there is none yet.
std::int64_t Standings::IdOf(const SeasonKey& season, const std::string& place) const {
    const auto ids = database.Rows<std::int64_t>(
        "SELECT id FROM rankings WHERE board = ?1 AND start = ?2 AND place = ?3", {season.first, season.second, place});
    return ids.empty() ? 0 : std::get<0>(ids[0]);
}

Ranking Standings::RankingToChange(const SeasonKey& season, const std::string& place) {
    // The database numbers rankings from 1, which leaves 0 free to mean none.
    if (const std::int64_t id = IdOf(season, place))
        return {database, id};
    database.Run("INSERT INTO rankings (board, start, place) VALUES (?1, ?2, ?3)",
                 {season.first, season.second, place});
    // Looks again for the id that the insertion has just assigned.
    Ranking begun(database, IdOf(season, place));
    begun.Begin();
    return begun;
}

} // namespace Quarrow::Local
