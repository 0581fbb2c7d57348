#include "runtime/device/CachedFiles.h"
#include "runtime/device/Files.h"
#include "runtime/device/Lifecycle.h"
#include "runtime/device/Preferences.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

namespace fs = std::filesystem;
using Testing::Stage;

constexpr Vector2 screen{480, 1038};
constexpr fs::perms ownerOnly = fs::perms::owner_read | fs::perms::owner_write;

TEST(NextStart, FindsThePreferencesTheTokenAndAllAppends) {
    const Testing::TemporaryFolder home;
    const fs::path folder = home.Path() / "persistent";
    std::string appended;
    {
        Stage first(screen, home.Path());
        EXPECT_EQ(first.host.DeviceToken(), "");
        EXPECT_TRUE(first.host.StoreDeviceToken("secret"));
        Preferences::SetString("text", "Zoë \"\n");
        Preferences::SetString("no UTF-8", "\xFF");
        Preferences::SetInt("int", -7);
        Preferences::SetFloat("float", 0.1f);
        Preferences::SetFloat("whole float", 2);
        Preferences::SetInt("deleted", 1);
        Preferences::Save();
        Preferences::Delete("deleted");
        for (int line = 0; line < 200; ++line) {
            Jobs::RunInOrder([file = folder / "lines", line] { AppendToFile(file, std::to_string(line)); });
            appended += std::to_string(line);
        }
    }
    Stage second(screen, home.Path());
    EXPECT_EQ(Preferences::GetString("text"), "Zoë \"\n");
    EXPECT_EQ(Preferences::GetInt("int"), -7);
    EXPECT_EQ(Preferences::GetFloat("float"), 0.1f);
    EXPECT_EQ(Preferences::GetFloat("whole float"), 2);
    EXPECT_EQ(Preferences::GetInt("text", 5), 5);
    EXPECT_FALSE(Preferences::Has("deleted"));
    EXPECT_EQ(ReadFile(folder / "lines"), appended);
    EXPECT_EQ(second.host.DeviceToken(), "secret");

    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 3);
    for (const fs::directory_entry& file : fs::directory_iterator(folder))
        EXPECT_EQ(file.status().permissions(), ownerOnly) << file;
    second.host.DeleteDeviceToken();
    EXPECT_EQ(second.host.DeviceToken(), "");
}

TEST(CacheNameOf, TellsHostsAndFilesApartButNotPorts) {
    const std::string name = CacheNameOf("http://127.0.0.1:8080/film?1");
    EXPECT_EQ(CacheNameOf("http://127.0.0.1:50000/film?1"), name);
    EXPECT_EQ(CacheNameOf("http://127.0.0.1/film?1"), name);
    for (const char* other :
         {"http://127.0.0.1:8080/film?2", "http://127.0.0.2:8080/film?1",
          "http://127.0.0.1:8080@elsewhere.example/film?1", "http://elsewhere.example/http://127.0.0.1/film?1",
          "http://elsewhere.example?127.0.0.1/film?1"})
        EXPECT_NE(CacheNameOf(other), name) << other;
}

TEST(NextStart, GoesOnWithDamagedPreferences) {
    for (const char* content : {"", R"({"key": 1, "cut)", "[1]", R"({"key": [1]})", "\xFF\xFE"}) {
        const Testing::TemporaryFolder home;
        home.Write("persistent/preferences.json", content);
        const Stage stage(screen, home.Path());
        EXPECT_FALSE(Preferences::Has("key")) << content;
    }
}

struct StorageTest : Testing::StageTest {
    const fs::path folder = host.facts.persistentFolder;

    bool IsSaved(const char* text) {
        Settle();
        return ReadFile(folder / "preferences.json").value_or("").find(text) != std::string::npos;
    }
};

TEST_F(StorageTest, PreferencesAreSavedSoonAfterAChangeAndAtOnceAtAPause) {
    Preferences::SetString("key", "first");
    Frame();
    EXPECT_FALSE(IsSaved("first"));
    for (int frame = 0; frame < 61; ++frame) {
        Preferences::SetInt("restless", frame);
        Frame();
    }
    EXPECT_TRUE(IsSaved("first"));

    Lifecycle::Current().OnPause.Add([](bool) { Preferences::SetString("key", "second"); });
    Lifecycle::Report(Lifecycle::Change::Pause);
    Frame();
    EXPECT_TRUE(IsSaved("second"));
}

TEST_F(StorageTest, AFailedWriteIsDoneLeavesNothingBehindAndHoldsUpNoOther) {
    fs::create_directory(folder / "taken");
    const Job<> write = WriteFileAsync(folder / "taken", "lost");
    WriteFileAsync(folder / "taken/file", "a longer one");
    WriteFileAsync(folder / "taken/file", "newer");
    Frame();
    EXPECT_TRUE(write.Failed());
    EXPECT_EQ(ReadFile(folder / "taken/file"), "newer");
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1);

    EXPECT_EQ(ReadFile(folder / "taken/file", 4), std::nullopt);
    EXPECT_EQ(ReadFile(folder / "taken"), std::nullopt);
    fs::create_directory(folder / "device-token");
    EXPECT_FALSE(host.StoreDeviceToken("secret"));
}

} // namespace
} // namespace Quarrow::Runtime
