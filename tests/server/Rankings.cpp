// The rankings, compared with lists that are sorted anew after each change.
#include "server/players/Standings.h"

#include "base/Exception.h"
#include "runtime/stage/TemporaryFolder.h"
#include "server/Secrets.h"
#include "server/World.h"
#include "server/storage/Tables.h"

#include <gtest/gtest.h>

#include <random>

namespace Quarrow::Local {

using View = Config::LeaderboardViewType;

namespace {

// Holds a world over a database file that outlives it. Restart builds the world anew from that
// file, so whatever was kept only in memory is lost and must be found again from what was stored.
struct Rankings : testing::Test {
    Rankings() { Restart(); }
    void Restart() {
        // The old world has to go first. Resetting to a new one directly would open the file a
        // second time while the old world still had it open.
        world.reset();
        world.reset(new World{[] { return Instant(std::chrono::sys_days(std::chrono::year(2027) / 1 / 4)); },
                              Configuration(CONTENT "/config.bin", ""), Database(folder.Path() / "vexa.db", Tables)});
        // SQLite then doesn't wait for the disk at each commit. The setting belongs to the
        // connection and isn't stored, so it is made again after every restart.
        world->database.Run("PRAGMA synchronous = OFF"); // there is no power cut in this test
    }
    const Account& AddPlayer() {
        return world->accounts.Add(RandomHex(16), NewAccount(world->configuration.Data(), {}));
    }
    // Gives 0 to count - 1, so the count must be at least 1.
    int Any(int count) { return std::uniform_int_distribution(0, count - 1)(random); }

    const Testing::TemporaryFolder folder;
    std::unique_ptr<World> world;
    // The fixed seed repeats the same sequence in each run, so that a failure can be found again.
    std::mt19937 random{7};
};

} // namespace

TEST_F(Rankings, ALongRankingWithManyTiesKeepsItsOrder) {
    Database& database = world->database;
    const std::string player = AddPlayer().GamerId();
    Ranking ranking(database, 1);
    // The most points come first, and among equals the lowest number: 5 points with number 9 are
    // (-5, 9), before (-5, 12) and before (-3, 1).
    std::set<std::pair<std::int64_t, std::int64_t>> sorted; // points with the opposite sign, and the number
    const auto compare = [&] {
        ASSERT_EQ(ranking.Size(), std::ssize(sorted));
        // One more than the size lets the position also be the end, where the ranking has nothing
        // to give. It also keeps the count valid when the list is empty.
        const int position = Any(int(sorted.size()) + 1);
        auto expected = std::next(sorted.begin(), position);
        for (const Standing& standing : ranking.From(position, 50)) {
            ASSERT_EQ(std::pair(-standing.points, standing.reached), *expected);
            ++expected;
        }
        // This notices an answer that is too short. Of 120 standings, those from position 100 must
        // reach the end with 20, and those from position 30 must be exactly 50.
        ASSERT_TRUE(expected == sorted.end() || std::distance(sorted.begin(), expected) == position + 50);
        // The points go up to 11 and the numbers to 3999, beyond what the ranking holds, so
        // standings that aren't in it are asked for too. Their position is the one they would
        // take: with 11 points it is 0.
        const std::int64_t points = Any(12), number = Any(4000);
        ASSERT_EQ(ranking.PositionOf({"", points, number}),
                  std::distance(sorted.begin(), sorted.lower_bound({-points, number})));
    };
    database.Transact([&] {
        ranking.Begin();
        for (int number = 1; number <= 2500; ++number) {
            const std::int64_t points = Any(10);
            // The number is also used as the start, so the rows of this single player differ in
            // both.
            database.Run("INSERT INTO season_points (number, board, start, player, points) VALUES (?1, '', ?1, ?2, ?3)",
                         {number, player, points});
            ranking.Add({player, points, number});
            sorted.insert({-points, number});
            if (number % 50 == 0)
                compare();
        }
        const auto blocks = [&] {
            return std::get<0>(database.Rows<std::int64_t>("SELECT count(*) FROM ranking_blocks")[0]);
        };
        // The two limits show that the blocks multiply as the ranking grows and disappear as it
        // empties, without settling how many standings one of them holds.
        EXPECT_GT(blocks(), 4);
        while (!sorted.empty()) {
            // Standings go from random places, so that blocks shrink in the middle as well as at
            // the ends.
            const auto gone = std::next(sorted.begin(), Any(int(sorted.size())));
            ranking.Remove({player, -gone->first, gone->second});
            sorted.erase(gone);
            // Zero is a multiple of 50 too, so the last comparison is with an empty ranking.
            if (sorted.size() % 50 == 0)
                compare();
        }
        EXPECT_LE(blocks(), 2);
    });
}

TEST_F(Rankings, EveryViewFollowsPointsMovesAndBansAtOnce) {
    // What the test expects of a player. It keeps the id and no reference to the account, because
    // a restart destroys the accounts; they are looked up again each time.
    struct Player {
        std::string id;
        Whereabouts place;
        std::int64_t points = 0, reached = 0; // 0 before the first points
    };
    const Season season = SeasonAt(world->configuration.Data(), world->Now());
    std::vector<Player> players;
    for (int i = 0; i < 25; ++i) {
        const Account& account = AddPlayer();
        players.push_back({account.GamerId(), account.Whereabouts()});
    }
    // Copies the expected place and ban into the account. Nothing here tells the standings about
    // it, so they have to follow from the edit alone.
    const auto edit = [&](const Player& player) {
        world->accounts.Edit(*world->accounts.Find(player.id), [&](Account& account) {
            using enum Profile::BanState;
            account.profile.basicInfo->banState = player.place.isBanned ? Banned : NonBanned;
            account.profile.zentideInfo->regionId = player.place.region;
            account.profile.location->country = player.place.country;
            account.profile.location->state = player.place.state;
            account.profile.location->locId = player.place.city;
        });
    };
    // Builds the expected ranking for one view. A null level means everybody, and so does a viewer
    // whose own place at that level is empty; otherwise the places must be equal. Players who are
    // banned or have never been given points are left out.
    const auto ranked = [&](const std::string Whereabouts::* level, const Player& viewer) {
        std::vector<Player> list;
        for (const Player& player : players)
            if (player.reached > 0 && !player.place.isBanned
                && (!level || (viewer.place.*level).empty() || player.place.*level == viewer.place.*level))
                list.push_back(player);
        std::ranges::sort(list, {}, [](const Player& player) { return std::pair(-player.points, player.reached); });
        std::vector<std::string> ids;
        for (const Player& player : list)
            ids.push_back(player.id);
        return ids;
    };
    // County is compared by the city, so it must show the same list as City.
    constexpr std::pair<View, const std::string Whereabouts::*> views[] = {{View::Global, nullptr},
                                                                           {View::Region, &Whereabouts::region},
                                                                           {View::Country, &Whereabouts::country},
                                                                           {View::State, &Whereabouts::state},
                                                                           {View::City, &Whereabouts::city},
                                                                           {View::County, &Whereabouts::city}};

    for (int step = 1; step <= 400; ++step) {
        Player& player = players[Any(int(players.size()))];
        // Five of the eight outcomes, 3 to 7, give points. With only three names for places,
        // players often share one and often have none.
        switch (const std::string places[] = {"", "a", "b"}; Any(8)) {
        case 0:
            player.place = {player.place.isBanned, places[Any(3)], places[Any(3)], places[Any(3)], places[Any(3)]};
            edit(player);
            break;
        case 1:
            player.place.isBanned = !player.place.isBanned;
            edit(player);
            break;
        case 2: // what fails leaves no trace
            // Both the points and the move are made before the exception, so both must be undone.
            // The move is tried on a copy and the expected player stays as before, so the
            // comparison below would show anything left behind.
            EXPECT_THROW(world->database.Transact([&] {
                Player moved = player;
                moved.place.region = "elsewhere";
                world->standings.Add(season, *world->accounts.Find(player.id), 5);
                edit(moved);
                throw Exception("");
            }),
                         Exception);
            break;
        default:
            const int points = Any(3);
            world->standings.Add(season, *world->accounts.Find(player.id), points);
            player.points += points;
            // This is set even when 0 points are added: the player then enters the ranking, or
            // falls behind others with the same points who reached them earlier.
            player.reached = step;
        }
        // The step's change is compared only after the restart here, so the rankings must come out
        // right from the file alone.
        if (step % 100 == 0)
            Restart();
        const Player& viewer = players[Any(int(players.size()))];
        for (const auto& [view, level] : views) {
            const Ranking ranking = world->standings.Among(season, view, *world->accounts.Find(viewer.id));
            std::vector<std::string> ids;
            // There are 25 players, so 100 standings are always the whole ranking.
            for (const Standing& standing : ranking.From(0, 100)) {
                // The ids gathered so far are those ahead of this standing, so their count is its
                // position.
                EXPECT_EQ(ranking.PositionOf(standing), std::ssize(ids));
                ids.push_back(standing.gamerId);
            }
            ASSERT_EQ(ids, ranked(level, viewer)) << "after step " << step;
            EXPECT_EQ(ranking.Size(), std::ssize(ids));
        }
    }
}

} // namespace Quarrow::Local
