// What the results of a battle bring to its players.
#include "server/battle/BattleResults.h"

#include "base/Exception.h"
#include "runtime/stage/TemporaryFolder.h"
#include "server/Secrets.h"
#include "server/storage/Tables.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

namespace Quarrow::Local {

using namespace Protocol::RealTime;
using Config::GameMode;

namespace {

// Applies results directly to a World over a real database file, with no server or network
// between. Restart() builds a new World on the same file, so whatever a test still finds
// afterwards was stored.
class BattleResults : public testing::Test {
protected:
    struct Finisher {
        std::string gamerId;
        int position;
    };

    BattleResults() { Restart(); }
    void Restart() {
        // The old world goes first. Without this line the new one would be built while the old one
        // still had the database open, since reset(new ...) destroys the former object last.
        world.reset();
        world.reset(new World{[this] { return now; }, Configuration(CONTENT "/config.bin", ""),
                              Database(folder.Path() / "vexa.db", Tables)});
    }

    std::string AddPlayer() {
        return world->accounts.Add(RandomHex(16), NewAccount(world->configuration.Data(), {})).GamerId();
    }
    const Profile::Player& Player(const std::string& gamerId) { return world->accounts.Find(gamerId)->profile; }

    static UpdatePlayerResultRequest Report(const std::string& session, const std::vector<Finisher>& finishers) {
        UpdatePlayerResultRequest report(session, GameMode::Vantor, Config::DateTimeUTC(0), "hash", {});
        for (const auto& [gamerId, position] : finishers) {
            UpdatePlayerResultPayload player(gamerId, "");
            player.updatePlayerResultVantorPayload =
                UpdatePlayerResultVantorPayload(position, 5000, Profile::DravixStats(1, 2, 3, 4, 5, 6, 7, 8));
            player.updatePlayerResultVantorPayload->lastEngineStep = 600 + 600 + 719;
            report.updatePlayerResultPayloads.push_back(player);
        }
        return report;
    }
    /// "points@position" of each player, in the order of the report.
    static std::string Standings(const UpdatePlayerResultResponse& response) {
        // Players without an account don't appear, so a report with a bot gives fewer entries than
        // it has finishers. Every entry ends in a space, the last one too.
        std::string standings;
        for (const auto& [gamerId, info] : response.leaderboardInfo)
            standings += std::to_string(info.leaderboardPoints) + "@" + std::to_string(info.leaderboardPosition) + " ";
        return standings;
    }

    // Declared before world and so destroyed after it: the database is closed before its folder is
    // removed.
    const Testing::TemporaryFolder folder;
    Instant now = std::chrono::sys_days(std::chrono::year(2027) / 1 / 4);
    std::unique_ptr<World> world;
};

} // namespace

TEST_F(BattleResults, EachPositionEarnsPointsAndOnceOnly) {
    const std::string best = AddPlayer(), other = AddPlayer();
    // Points are the number of players less the position: 100 - 2 = 98 for other and 100 - 0 = 100
    // for best. The bot takes a position but gets no entry.
    const auto report = Report("battle-1", {{other, 2}, {"a bot", 1}, {best, 0}});
    EXPECT_EQ(Standings(ApplyPlayerResults(*world, report, 100)), "98@1 100@0 ");
    // 50 - 48 = 2 more points make 100, which ties with best. One more point in the next battle
    // makes 101 and takes the lead.
    EXPECT_EQ(Standings(ApplyPlayerResults(*world, Report("battle-2", {{other, 48}}), 50)), "100@1 ")
        << "the first to have them stays ahead";
    EXPECT_EQ(Standings(ApplyPlayerResults(*world, Report("battle-3", {{other, 49}}), 50)), "101@0 ");

    const std::int64_t revision = world->accounts.Find(other)->Revision();
    // The first report is sent again, once to the running world and once after a restart. Its
    // answer is still the old one, although other has 101 points by now, and the unchanged
    // revision shows that nothing was added.
    for (int start = 0; start < 2; ++start, Restart())
        EXPECT_EQ(Standings(ApplyPlayerResults(*world, report, 100)), "98@1 100@0 ") << "as it was told then";
    EXPECT_EQ(world->accounts.Find(other)->Revision(), revision);
}

TEST_F(BattleResults, TheProfileTellsOfTheLatestBattle) {
    const std::string id = AddPlayer();
    ApplyPlayerResults(*world, Report("battle-1", {{id, 3}}), 100);
    const Profile::AnalyticsInfo& info = *Player(id).analyticsInfo;
    EXPECT_EQ(info.previousVantorGameId, "battle-1");
    EXPECT_EQ(info.previousVantorGameScore, 5000);
    EXPECT_EQ(info.previousVantorGameLevel, 3);
    EXPECT_EQ(info.vantorGameCount, 1);
    EXPECT_EQ(info.hasPlayedAgain, false);
    ApplyPlayerResults(*world, Report("battle-2", {{id, 99}}), 100);
    EXPECT_EQ(Player(id).analyticsInfo->vantorGameCount, 2);
    EXPECT_EQ(Player(id).analyticsInfo->hasPlayedAgain, true);

    const Profile::Leaderboard& season = Player(id).leaderboards.at("season");
    // The season adds up both battles: 100 - 3 = 97 and 100 - 99 = 1 make 98.
    EXPECT_EQ(season.yourScore, 98);
    // Both reports carry an 8 here and the season shows 8 and not 16, so this number isn't summed
    // as the score is.
    EXPECT_EQ(season.zentStats.value().dravixStats.value().tSpinsTriple, 8);
}

TEST_F(BattleResults, NobodyGetsAnythingUnlessAllOfItIsWritten) {
    const std::string id = AddPlayer(), other = AddPlayer();
    ApplyPlayerResults(*world, Report("battle-1", {{other, 0}}), 10);
    const auto report = Report("battle-2", {{id, 0}, {other, 1}});
    {
        Database locking(folder.Path() / "vexa.db", Tables);
        locking.Transact([&] {
            // The update changes no value, but it makes this second connection hold the write lock
            // until the transaction ends. The world therefore can't store the results and has to
            // throw.
            locking.Run("UPDATE players SET name = name");
            EXPECT_THROW(ApplyPlayerResults(*world, report, 10), Exception);
        });
    }
    Restart(); // so that the rankings are loaded in the midst of what fails
    auto twice = report;
    // The same player twice in one report makes it fail after earlier steps have succeeded. Those
    // have to be undone in memory as well, so the count must still be 0 and the revision 1.
    twice.updatePlayerResultPayloads.push_back(twice.updatePlayerResultPayloads[0]);
    EXPECT_THROW(ApplyPlayerResults(*world, twice, 10), Exception) << "only the last step of it fails";
    EXPECT_EQ(Player(id).analyticsInfo->vantorGameCount, 0);
    EXPECT_EQ(world->accounts.Find(id)->Revision(), 1);
    // The report now works as if it were new. The first player gets 10 - 0 = 10, and other has 10
    // from the first battle and 10 - 1 = 9 from this one, which makes 19.
    EXPECT_EQ(Standings(ApplyPlayerResults(*world, report, 10)), "10@1 19@0 ");
}

TEST_F(BattleResults, WhatIsNoBattleIsRefused) {
    const std::string id = AddPlayer();
    const auto good = Report("battle", {{id, 1}});
    auto cup = good, empty = good;
    cup.gameMode = GameMode::Zentide;
    empty.updatePlayerResultPayloads[0].updatePlayerResultVantorPayload.reset();
    // With two players the positions are 0 and 1, so both -1 and 2 are out of range. The refused
    // reports name the same session as the good one, which must still be accepted afterwards.
    for (const auto& bad : {cup, empty, Report("battle", {{id, -1}}), Report("battle", {{id, 2}})})
        EXPECT_FALSE(ApplyPlayerResults(*world, bad, 2).success);
    EXPECT_TRUE(ApplyPlayerResults(*world, good, 2).success);

    UpdateGameResultRequest game("battle", GameMode::Vantor, 7, Config::DateTimeUTC(0), Config::DateTimeUTC(9));
    EXPECT_TRUE(ApplyGameResult(*world, game).success);
    // Repeating a game result is fine; the same session with another mode is not.
    EXPECT_TRUE(ApplyGameResult(*world, game).success);
    game.gameMode = GameMode::Marathon;
    EXPECT_FALSE(ApplyGameResult(*world, game).success);
}

TEST_F(BattleResults, OnlyTheLatestMatchesAreKept) {
    const std::string id = AddPlayer();
    const auto keep = [&](int number) {
        const std::string session = "battle-" + std::to_string(number);
        ApplyPlayerResults(*world, Report(session, {{id, 0}}), 2);
        ApplyGameResult(*world, {session, GameMode::Vantor, 7, Config::DateTimeUTC(0), Config::DateTimeUTC(9)});
    };
    keep(0);
    // Writes 255 rows, numbered 2 to 256, straight into the table instead of playing them. With
    // battle-0 there are then 256 battles, so the next one is the first that is too many.
    world->database.Run("WITH RECURSIVE n(i) AS (SELECT 2 UNION ALL SELECT i + 1 FROM n WHERE i < 256)"
                        " INSERT INTO battles (session, report, number) SELECT i, x'', i FROM n");
    const auto sessions = [&] {
        return world->database.Rows<std::string>("SELECT session FROM battle_results ORDER BY session");
    };
    keep(1);
    // The 257th battle pushed out the oldest, and the results of battle-0 went with it. The filler
    // rows have no results, so battle-1 stands alone.
    EXPECT_EQ(sessions(), std::vector{std::tuple(std::string("battle-1"))});
    EXPECT_EQ(std::get<0>(world->database.Rows<std::int64_t>("SELECT count(*) FROM battles")[0]), 256);
}

TEST_F(BattleResults, WhatAPlayerWasToldSurvivesTheEndOfTheProcess) {
    const std::string id = AddPlayer();
    const auto report = Report("battle", {{id, 0}});
    // The database is closed before the fork, because an open connection must not be carried into
    // a child process. Parent and child each open their own.
    world.reset();
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t server = fork();
    if (server == 0) {
        Restart();
        const std::string told = Standings(ApplyPlayerResults(*world, report, 100));
        // Once the answer is written, the child waits to be killed, so its world is never closed
        // in an orderly way. If the write fails, _exit ends the child without running the rest of
        // the test or removing the folder that the parent still needs.
        if (write(ends[1], told.data(), told.size()) == std::ssize(told))
            pause();
        _exit(1);
    }
    // The parent gives up its copy of the writing end. Otherwise read() would wait forever if the
    // child ended without writing.
    close(ends[1]);
    char told[16]{};
    // The answer "100@0 " has 6 characters. At most 15 are read into the zeroed buffer, so it
    // stays terminated and can be compared as a string below.
    EXPECT_EQ(read(ends[0], told, sizeof told - 1), 6);
    close(ends[0]);
    kill(server, SIGKILL);
    int status = 0;
    waitpid(server, &status, 0);
    // Being ended by a signal shows that the child was still waiting after its answer and hadn't
    // left through _exit(1).
    EXPECT_TRUE(WIFSIGNALED(status));

    Restart();
    EXPECT_EQ(Player(id).analyticsInfo->vantorGameCount, 1);
    EXPECT_EQ(Standings(ApplyPlayerResults(*world, report, 100)), told);
    EXPECT_EQ(Player(id).analyticsInfo->vantorGameCount, 1);
}

} // namespace Quarrow::Local
