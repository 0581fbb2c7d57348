// What the server keeps on the disk.
#include "base/Exception.h"
#include "server/Account.h"
#include "server/Disk.h"
#include "tests/server/ServerTest.h"

namespace Quarrow::Local {

namespace fs = std::filesystem;

namespace {

class Storage : public ServerTest {
protected:
    fs::path Players() const { return folder.Path() / "players"; }
    std::vector<fs::path> PlayersFiles() const { return {fs::directory_iterator(Players()), {}}; }
    std::string Upload(const std::string& events) { return Exchange(server->CollectorUrl(), {}, events).value().body; }
};

} // namespace

TEST_F(Storage, APlayerOutlastsTheServerInAPrivateFileWithoutSecrets) {
    device.token = "../../../a-token-like-a-path";
    SignIn();
    Call("player/display/change", Protocol::PlayerDisplayChangeRequest("Tēss"));
    PlaySolo("game", 700);
    ASSERT_EQ(PlayersFiles().size(), 1u);
    const fs::path file = PlayersFiles()[0];
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    for (const std::string& secret : {std::string("a-token-like-a-path"), device.sessionToken})
        EXPECT_EQ((file.string() + ContentOf(file)).find(secret), std::string::npos);

    Restart();
    SignIn();
    EXPECT_EQ(device.delta.basicInfo->name, "Tēss");
    EXPECT_EQ(AccountFromJson(ContentOf(file)).soloResults.at(0).score, 700);
    PlaySolo("game", 700);
    EXPECT_EQ(server->Player().analyticsInfo->soloGameCount, 1);
}

TEST_F(Storage, ADamagedFileIsPutAsideAndItsDeviceBeginsAnew) {
    for (const std::string damage : {"", "{\"profile\":", R"({"profile":"{}","soloResults":[]})"}) {
        SignIn();
        const std::string before = device.gamerId;
        const fs::path file = PlayersFiles().at(0);
        Replace(file, damage);
        Restart();
        SignIn();
        EXPECT_NE(device.gamerId, before);

        std::vector<fs::path> aside = PlayersFiles();
        std::erase(aside, file);
        EXPECT_EQ(ContentOf(aside.at(0)), damage);
        fs::remove(aside[0]);
    }
}

TEST_F(Storage, AFileThatIsOutOfReachForAWhileCostsNoAccount) {
    SignIn();
    const std::string before = device.gamerId;
    const fs::path file = PlayersFiles().at(0);
    const std::string content = ContentOf(file);
    fs::remove(file);
    fs::create_directory(file); // unlike missing rights, this stops the superuser too
    Restart();
    EXPECT_EQ(ReasonOf(Send("authenticate/auth", AuthRequest())), ErrorReason::Recoverable);
    EXPECT_EQ(PlayersFiles(), std::vector{file});

    fs::remove(file);
    Replace(file, content);
    Restart();
    SignIn();
    EXPECT_EQ(device.gamerId, before);
}

TEST_F(Storage, ASecondServerCannotTakeTheFolder) {
    EXPECT_THROW(LocalServer({folder.Path(), CONFIG_FILE, [] { return Instant(); }}), Exception);
}

TEST_F(Storage, AKnownPlayerSignsInThoughNothingCanBeWritten) {
    SignIn();
    const std::string before = device.gamerId;
    fs::remove_all(Players());
    folder.Write("players", "in the way");
    clock.Advance(60);
    SignIn();
    EXPECT_EQ(device.gamerId, before);
}

TEST_F(Storage, AChangeThatCannotBeWrittenFailsAndMayBeTriedAgain) {
    SignIn();
    fs::remove_all(Players());
    folder.Write("players", "in the way");
    const Headers headers = CallHeaders();
    const Protocol::PlayerDisplayChangeRequest rename("Tess");
    EXPECT_EQ(ReasonOf(Send("player/display/change", rename, headers)), ErrorReason::Recoverable);
    EXPECT_EQ(server->Player().basicInfo->name, " ");

    fs::remove(Players());
    EXPECT_EQ(ReasonOf(Send("player/display/change", rename, headers)), std::nullopt);
    EXPECT_EQ(server->Player().basicInfo->name, "Tess");
}

TEST(SoloResults, AreBoundedAndTheBestOfADayStays) {
    Account account;
    account.Add({"best", 900, 1, 0});
    for (int game = 1; game <= 300; ++game)
        account.Add({std::to_string(game), 5, 1, game});
    EXPECT_EQ(account.soloResults.size(), 256u);
    EXPECT_EQ(account.soloResults.front().gameId, "best");
    EXPECT_EQ(account.soloResults.back().gameId, "300");
}

TEST_F(Storage, TheCollectorKeepsEventsOneALineAndNothingElse) {
    EXPECT_EQ(Upload("[{\"b\":1,\n\"a\":2},{}]"), "200");
    const std::string deep = "[{\"a\":" + std::string(10'000, '[') + std::string(10'000, ']') + "}]";
    for (const std::string& bad : {deep, std::string("[{},1]"), std::string("{}"), std::string("[{")})
        EXPECT_EQ(Upload(bad), "400");
    EXPECT_EQ(ContentOf(folder.Path() / "events.jsonl"), "{\"b\":1,\"a\":2}\n{}\n");

    fs::resize_file(folder.Path() / "events.jsonl", 4 << 20);
    EXPECT_EQ(Upload("[{}]"), "200");
    EXPECT_EQ(ContentOf(folder.Path() / "events.jsonl"), "{}\n");
    EXPECT_EQ(fs::file_size(folder.Path() / "events-before.jsonl"), 4u << 20);
}

} // namespace Quarrow::Local
