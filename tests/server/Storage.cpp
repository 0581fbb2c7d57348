// What the server keeps on the disk.
#include "base/Exception.h"
#include "protocol/protocol_leaderboard.h"
#include "runtime/stage/Eventually.h"
#include "server/Disk.h"
#include "server/storage/Database.h"
#include "server/storage/Tables.h"
#include "tests/server/ServerTest.h"

#include <fstream>

namespace Quarrow::Local {

namespace fs = std::filesystem;
using Testing::Eventually;

namespace {

class Storage : public ServerTest {
protected:
    std::string Upload(const std::string& events) { return Exchange(server->CollectorUrl(), {}, events).value().body; }
    /// Nobody else can write to the database meanwhile.
    void WhileItIsLocked(const std::function<void()>& act) const {
        Database other(file, Tables);
        other.Transact([&] {
            other.Run("UPDATE players SET name = name");
            act();
        });
    }

    std::int64_t Count(Database::Sql count) const {
        return std::get<0>(Database(file, Tables).Rows<std::int64_t>(count).at(0));
    }

    const fs::path file = folder.Path() / "vexa.db";
};

void Overwrite(const fs::path& file, std::streamoff at, const std::string& bytes) {
    std::fstream(file, std::ios::binary | std::ios::in | std::ios::out).seekp(at) << bytes;
}

} // namespace

TEST_F(Storage, APlayerOutlastsTheServerInPrivateFilesWithoutSecrets) {
    device.token = "a-token-that-nobody-may-read";
    SignIn();
    Call("player/display/change", Protocol::PlayerDisplayChangeRequest("Tēss"));
    PlaySolo("game", 700);
    for (const fs::path& each : fs::directory_iterator(folder.Path())) {
        EXPECT_EQ(fs::status(each).permissions(), fs::perms::owner_read | fs::perms::owner_write) << each;
        for (const std::string& secret : {device.token, device.sessionToken})
            EXPECT_EQ(ContentOf(each).find(secret), std::string::npos) << each;
    }

    Restart();
    SignIn();
    EXPECT_EQ(device.delta.basicInfo->name, "Tēss");
    EXPECT_EQ(device.delta.analyticsInfo->previousSoloGameScore, 700);
    PlaySolo("game", 700);
    EXPECT_EQ(server->Player().analyticsInfo->soloGameCount, 1);
}

TEST_F(Storage, ADamagedFileIsPutAsideAndADeviceBeginsAnew) {
    const std::function<void()> damages[] = {[&] { Overwrite(file, 0, "This is no database."); },
                                             [&] { Overwrite(file, 4096, std::string(4096, '\xff')); },
                                             [&] { fs::resize_file(file, fs::file_size(file) / 2); }};
    for (const auto& damage : damages) {
        SignIn();
        const std::string before = device.gamerId;
        server.reset();
        damage();
        const std::string content = ContentOf(file);
        Restart();
        SignIn();
        EXPECT_NE(device.gamerId, before);

        const auto isAside = [](const fs::path& each) { return each.string().find(".damaged-") != std::string::npos; };
        const std::vector<fs::path> files{fs::directory_iterator(folder.Path()), {}};
        const auto aside = std::ranges::find_if(files, isAside);
        ASSERT_NE(aside, files.end());
        EXPECT_EQ(ContentOf(*aside), content);
        fs::remove(*aside);
    }
}

TEST_F(Storage, ADamagedAccountCostsOnlyItsDeviceTheAccount) {
    SignIn();
    const Device first = device;
    device = {"another-device-with-its-own-token"};
    SignIn();
    const Device second = device;
    server.reset();
    Database(file, Tables).Run("UPDATE players SET profile = x'ff' WHERE id = ?1", {first.gamerId});
    Restart();
    SignIn();
    EXPECT_EQ(device.gamerId, second.gamerId);
    device = first;
    SignIn();
    EXPECT_NE(device.gamerId, first.gamerId);
    EXPECT_EQ(Count("SELECT count(*) FROM players"), 3);
}

TEST_F(Storage, AFileThatIsOutOfReachOrNewerIsLeftAlone) {
    SignIn();
    const std::string before = device.gamerId;
    server.reset();
    const fs::path elsewhere = folder.Path() / "elsewhere";
    fs::rename(file, elsewhere);
    fs::create_directory(file); // unlike missing rights, this stops the superuser too
    EXPECT_THROW(Restart(), Exception);
    fs::remove(file);
    fs::rename(elsewhere, file);

    Database(file, Tables).Run("PRAGMA user_version = 1000");
    EXPECT_THROW(Restart(), Exception);
    Database(file, std::vector<const char*>(1000)).Run("PRAGMA user_version = 5");
    Restart();
    SignIn();
    EXPECT_EQ(device.gamerId, before);
}

TEST_F(Storage, PlayersOfAnOlderVersionKeepTheirAccountsAndTheirPlacesAndAreWelcomed) {
    using namespace Protocol::Leaderboard;
    using View = Config::LeaderboardViewType;
    SignIn();
    const std::string before = device.gamerId;
    for (int other = 0; other < 300; ++other) // so many that a ranking has several blocks
        server->AddPlayer("Player " + std::to_string(other), 1 + other % 7);
    server->AddPoints(3);
    server->EditPlayer([](auto& player) { player.location->locId = "Hobart"; }, server->AddPlayer("Far", 9));
    server->EditPlayer([](auto& player) { player.basicInfo->banState = Profile::BanState::Banned; },
                       server->AddPlayer("Cheat", 9));
    const auto boards = [&] {
        std::string all;
        for (const View view : {View::Global, View::Region, View::City})
            for (const char* page : {"0", "5", "6"}) {
                const LeaderboardFetchByPageRequest request("season", view, page);
                const auto board = Call<LeaderboardFetchResponse>("leaderboard/fetchbypage", request);
                all += std::to_string(board.totalPlayers) + ": "
                       + std::to_string(board.requestedPlayerInfo.value().position) + "; ";
                for (const LeaderboardPositionInfo& row : board.positions)
                    all += row.player->name + std::to_string(row.score) + " ";
            }
        return all;
    };
    const std::string shown = boards();
    server->EditPlayer([](Profile::Player& player) {
        player.inboxMessages.Renew();
        player.inboxCampaignClaims = VEXA::absent;
    });

    server.reset();
    {
        Database old(file, Tables);
        for (const Database::Sql back :
             {Database::Sql("DROP TABLE account_links"), Database::Sql("DROP TABLE player_cards"),
              Database::Sql("DROP TABLE rankings"), Database::Sql("DROP TABLE ranked_players"),
              Database::Sql("DROP TABLE ranking_blocks"), Database::Sql("DROP TABLE tickets"),
              Database::Sql("DROP TABLE cup_results"), Database::Sql("DROP TABLE cup_winners"),
              Database::Sql("ALTER TABLE battles DROP COLUMN number"), Database::Sql("PRAGMA user_version = 1")})
            old.Run(back);
    }
    for (int start = 0; start < 2; ++start) {
        Restart();
        SignIn();
        EXPECT_EQ(device.gamerId, before);
        EXPECT_EQ(device.delta.inboxMessages.size(), 2u);
        EXPECT_EQ(boards(), shown);
    }
}

TEST_F(Storage, ATicketIsKeptWholeOrRefused) {
    const auto send = [&](const std::string& ticket) { return Exchange(server->HelpDeskUrl(), {}, ticket).value(); };
    const std::string good =
        R"({"request": {"requester":{"name":" ","email":"a@b.nz"},"subject":"Prize","type":"task",)"
        R"("comment":{"body":"Hello"},"custom_fields":[{"id":1,"value":null}]}})";
    const auto with = [&](const std::string& part, const std::string& other) {
        return std::string(good).replace(good.find(part), part.size(), other);
    };
    const std::string deep = std::string(15'000, '[') + std::string(15'000, ']');
    EXPECT_EQ(send(good).status, 201);
    for (const std::string& bad :
         {std::string(), std::string("[]"), std::string("{}"), good + "}", with("a@b.nz", ""), with("\"a@b.nz\"", "[]"),
          with("subject", "object"), with("{\"body\":\"Hello\"}", "7"), with("[{", "[7,{"), with("\"id\":1,", ""),
          with("\"id\":1,", "\"id\":\"1\","), with("Hello", "\xff"), std::string(20'000, '['), with("\" \"", deep),
          with("null", deep)})
        EXPECT_EQ(send(bad).status, 400) << bad.substr(0, 200);
    EXPECT_EQ(send(with("Hello", std::string(40'000, 'o'))).status, 413);
    WhileItIsLocked([&] { EXPECT_EQ(send(good).status, 503); });
    Restart();
    const std::string other = with("Hello", "Hello again");
    EXPECT_EQ(send(good).body, R"({"request":{"id":1,"status":"new"}})") << "it has come before";
    EXPECT_EQ(send(other).body, R"({"request":{"id":2,"status":"new"}})");
    EXPECT_EQ(Database(file, Tables).Rows<std::string>("SELECT request FROM tickets"),
              (std::vector{std::tuple(good), std::tuple(other)}));
}

TEST_F(Storage, OnlyTheLatestTicketsAreKept) {
    Database(file, Tables)
        .Run("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1100)"
             " INSERT INTO tickets (time, request) SELECT i, '' FROM n");
    const std::string ticket =
        R"({"request":{"requester":{"email":"a@b.nz"},"subject":"Prize","comment":{"body":"Hello"}}})";
    EXPECT_EQ(Exchange(server->HelpDeskUrl(), {}, ticket).value().body, R"({"request":{"id":1101,"status":"new"}})");
    EXPECT_EQ(Count("SELECT count(*) FROM tickets"), 1000);
    EXPECT_EQ(Count("SELECT max(number) FROM tickets"), 1101);
}

TEST_F(Storage, TheJournalIsCopiedIntoTheFileWhileTheServerRuns) {
    server.reset();
    Database database(file, Tables);
    const std::uintmax_t before = fs::file_size(file);
    for (int ticket = 0; ticket < 50; ++ticket)
        database.Run("INSERT INTO tickets (time, request) VALUES (0, ?1)", {std::string(100'000, 'x')});
    EXPECT_TRUE(Eventually([&] { return fs::file_size(file) > before; }));
}

TEST_F(Storage, ASecondServerCannotTakeTheFolder) {
    EXPECT_THROW(LocalServer({folder.Path(), CONTENT, [] { return Instant(); }}), Exception);
}

TEST_F(Storage, AKnownPlayerSignsInThoughNothingCanBeWritten) {
    SignIn();
    const std::string before = device.gamerId;
    clock.Advance(60);
    WhileItIsLocked([&] { SignIn(); });
    EXPECT_EQ(device.gamerId, before);
}

TEST_F(Storage, AChangeThatCannotBeWrittenFailsAndMayBeTriedAgain) {
    SignIn();
    const Headers headers = CallHeaders();
    const Protocol::PlayerDisplayChangeRequest rename("Tess");
    WhileItIsLocked([&] {
        EXPECT_EQ(ReasonOf(Send("player/display/change", rename, headers)), ErrorReason::Recoverable);
        EXPECT_EQ(server->Player().basicInfo->name, " ");
        EXPECT_ANY_THROW(PlaySolo("game", 1));
    });
    EXPECT_EQ(ReasonOf(Send("player/display/change", rename, headers)), std::nullopt);
    EXPECT_EQ(server->Player().basicInfo->name, "Tess");
    PlaySolo("game", 1);
    EXPECT_EQ(server->Player().analyticsInfo->soloGameCount, 1);
}

TEST_F(Storage, OnlyAPlayersLatestSoloGamesAreKept) {
    SignIn();
    Database(file, Tables)
        .Run("WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 300)"
             " INSERT INTO solo_games (player, session, score, level, time) SELECT ?1, i, 0, 1, i FROM n",
             {device.gamerId});
    PlaySolo("game", 700);
    EXPECT_EQ(Count("SELECT count(*) FROM solo_games"), 256);
    EXPECT_EQ(Count("SELECT score FROM solo_games ORDER BY time DESC"), 700);
}

TEST_F(Storage, TheCollectorKeepsEventsOneALineAndNothingElse) {
    EXPECT_EQ(Upload("[{\"b\":1,\n\"a\":2},{}]"), "200");
    const std::string deep = "[{\"a\":" + std::string(10'000, '[') + std::string(10'000, ']') + ",\"b\":1}]";
    std::string wide = "[{\"0\":0";
    for (int member = 1; member <= 1000; ++member)
        wide += ",\"" + std::to_string(member) + "\":0";
    std::string many = "[{}";
    for (int event = 0; event < 50'000; ++event)
        many += ",{}";
    for (const std::string& bad :
         {deep, wide + "}]", many + "]", std::string("[{},1]"), std::string("{}"), std::string("[{")})
        EXPECT_EQ(Upload(bad), "400");
    EXPECT_EQ(ContentOf(folder.Path() / "events.jsonl"), "{\"b\":1,\"a\":2}\n{}\n");

    fs::resize_file(folder.Path() / "events.jsonl", 9);
    EXPECT_EQ(Upload("[{}]"), "200");
    EXPECT_EQ(ContentOf(folder.Path() / "events.jsonl"), "{\"b\":1,\"a\n{}\n") << "only the cut line is lost";

    fs::resize_file(folder.Path() / "events.jsonl", 4 << 20);
    EXPECT_EQ(Upload("[{}]"), "200");
    EXPECT_EQ(ContentOf(folder.Path() / "events.jsonl"), "{}\n");
    EXPECT_EQ(fs::file_size(folder.Path() / "events-before.jsonl"), 4u << 20);
}

TEST_F(Storage, MilestonesAreFiledApartAndWithoutTheKeyThatCameAlong) {
    const auto upload = [&](const std::string& milestone) {
        return Exchange(server->AttributionUrl(), {{"Authorization", "Basic secret"}}, milestone).value().body;
    };
    EXPECT_EQ(upload("{\"event\":\n\"AppLaunch\"}"), "200");
    for (const char* bad : {"[{}]", "7", "{"})
        EXPECT_EQ(upload(bad), "400");
    EXPECT_EQ(ContentOf(folder.Path() / "milestones.jsonl"), "{\"event\":\"AppLaunch\"}\n");
    EXPECT_FALSE(fs::exists(folder.Path() / "events.jsonl"));
}

TEST_F(Storage, ALongUploadHoldsNobodyUp) {
    std::string event = "{\"0\":0"; // with more members than any of the game's
    for (int member = 1; member < 80; ++member)
        event += ",\"" + std::to_string(member) + "\":\"a text\"";
    std::string events = "[{}";
    for (int count = 1; count < 500; ++count)
        events += "," + event + "}";
    events += "]";
    SignIn(); // first, because it waits for the disk
    const auto pollsDuringAnUpload = [&] {
        std::atomic<bool> isStored = false;
        const std::jthread upload([&, url = server->CollectorUrl()] {
            EXPECT_EQ(Exchange(url, {}, events).value().body, "200");
            isStored = true;
        });
        int served = 0;
        for (; !isStored; ++served)
            Call("player/poll", Poll());
        return served;
    };
    // On a busy machine, the uploader may have the processor for itself for a while.
    EXPECT_TRUE(Eventually([&] { return pollsDuringAnUpload() > 10; }));
}

} // namespace Quarrow::Local
