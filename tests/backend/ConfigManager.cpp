/*
 * Drives ConfigManager through loads from the scripted server: activation with test buckets, the
 * copy on disk, failures and retries, and a restart in mid-load. Many tests serve a file with a
 * chosen countdown and then read the countdown of the active config, so that one number tells
 * which file and which bucket are in force. ConfigLoad loads configs by hand, while
 * ConfigInTheGame gets them through the launch of the game. Faults have to be injected before the
 * load they are meant to hit.
 */
#include "backend/ConfigManager.h"

#include "app/log/L.h"
#include "app/profile/LocalizationManager.h"
#include "app/profile/LocalizedButtonStrings.h"
#include "app/profile/ProfileManager.h"
#include "backend/requests/IServerConnection.h"
#include "backend/requests/NetworkStatusManager.h"
#include "config/Labels.h"
#include "runtime/core/Time.h"
#include "runtime/device/Files.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LoadConfig.h"

namespace Quarrow::Vexa {
namespace {

using Local::ConfigPath;
using Local::Fault;

// The countdown while the early-access bucket applies, whatever the file itself says. It differs
// from the 11 and 22 that the tests serve, so it hides them until the bucket is taken away.
constexpr int inEarlyAccess = 7200;

int Countdown() {
    return ConfigManager::Active().settings->zentideBannerCountdownSeconds;
}

struct ConfigLoad : Testing::GameTest {
    ConfigLoad() {
        server.RecordRequests();
        // Keeps the popup's close action instead of showing anything; a filled closePopup means
        // that the player is being asked.
        NetworkStatusManager::Instance().OnPresentErrorPopup.Add([this](Action close) { closePopup = close; });
    }

    void ServeCountdown(int seconds) {
        server.ChangeConfig([=](Config::Data& data) { data.settings->zentideBannerCountdownSeconds = seconds; });
    }
    /// The whole seconds from now at which the tries fail, up to the retry popup.
    std::vector<long> FailuresUntilPopup() {
        const double start = Time::RealNow();
        std::vector<long> times;
        // Begins as true because the error of the round before may still stand when the next one
        // begins; it must first be cleared before a failure counts as new.
        bool hadFailed = true;
        PlayUntil([&] {
            const bool hasFailed = !manager.InitError().empty();
            // Counts the step from no error to an error. The exchange has to stand left of the &&,
            // which may skip its right side, since the old state must be renewed at each check.
            if (!std::exchange(hadFailed, hasFailed) && hasFailed)
                times.push_back(std::lround(Time::RealNow() - start));
            return bool(closePopup);
        });
        return times;
    }
    // Empties closePopup before the call, so that the next FailuresUntilPopup() waits for a new
    // popup and doesn't stop at the old one.
    void ConfirmPopup() { std::exchange(closePopup, {})(); }

    ConfigManager& manager = ConfigManager::Instance();
    Action closePopup;
};

TEST_F(ConfigLoad, ActivatesTheFileWithItsBucketsAndKeepsACopy) {
    // Buckets may be set before there is a config; they raise no revision by themselves, as the
    // checks below show.
    manager.UpdateTestBuckets({"early-access"});
    EXPECT_EQ(ConfigManager::Data(), nullptr);
    EXPECT_EQ(ConfigManager::Version(), -1);
    EXPECT_EQ(ConfigManager::Rev(), 0);
    EXPECT_THROW(ConfigManager::Active(), Exception);

    ServeCountdown(11);
    LoadConfig(*this, {"unknown", "early-access"});
    EXPECT_EQ(Countdown(), inEarlyAccess);
    EXPECT_EQ(ConfigManager::Version(), server.ConfigVersion());
    EXPECT_EQ(ConfigManager::Path(), server.ConfigUrl());

    // The copy holds the file as it was served: its countdown is 11, not the 7200 that the bucket
    // gives the active config.
    Config::Data copy;
    ConfigManager::StaticParseConfigData(ReadFile(host.facts.persistentFolder / "config.bin").value(), copy);
    EXPECT_EQ(copy.settings->zentideBannerCountdownSeconds, 11);
}

TEST_F(ConfigLoad, LogsALabelThatTheFileLacks) {
    LoadConfig(*this);
    // Logging is on for this one lookup, which returns the key itself as the label.
    L::enabled = true;
    EXPECT_EQ(Config::GetLabel(ConfigManager::Active(), "BUTTON_NONE"), "BUTTON_NONE");
    L::enabled = false;
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"Error: Key [BUTTON_NONE] not found in Data.Labels."});
}

TEST_F(ConfigLoad, OtherBucketsBeginFromTheSettingsOfTheLatestFile) {
    ServeCountdown(11);
    LoadConfig(*this, {"early-access"});
    ServeCountdown(22);
    LoadConfig(*this, {"early-access"});
    manager.UpdateTestBuckets({});
    EXPECT_EQ(Countdown(), 22);

    manager.UpdateTestBuckets({"control", "early-access"});
    EXPECT_EQ(Countdown(), inEarlyAccess);
    // Two loads and two changes of buckets make four revisions. The same two buckets in another
    // order are no change, so the number stays at 4.
    EXPECT_EQ(ConfigManager::Rev(), 4);
    manager.UpdateTestBuckets({"early-access", "control"});
    EXPECT_EQ(ConfigManager::Rev(), 4);
}

TEST_F(ConfigLoad, WaitsLongerAfterEachFailureAndAsksThePlayerAfterThree) {
    // Six faults are enough for two rounds of three tries, so the load after the second popup gets
    // through.
    server.Inject(Fault::Status(404), {ConfigPath, 6});
    // With game time standing still, the waits between the tries have to run on real time, or the
    // second try would not come.
    Time::SetScale(0);
    const RoutineHandle loading = BeginToLoadConfig(*this);
    // The first try fails at once, the second after a wait of 2 s, the third after 4 s more, at 6.
    // Then the popup comes.
    EXPECT_EQ(FailuresUntilPopup(), (std::vector<long>{0, 2, 6}));
    EXPECT_TRUE(manager.InitError().starts_with("Error downloading config '")) << manager.InitError();
    // Twenty seconds without an answer from the player bring no fourth request.
    Play(20);
    EXPECT_EQ(server.Requests(ConfigPath).size(), 3u);

    ConfirmPopup();
    // Confirming begins a new round with the short wait again, so the times repeat instead of
    // growing further.
    EXPECT_EQ(FailuresUntilPopup(), (std::vector<long>{0, 2, 6}));
    ConfirmPopup();
    PlayUntil([&] { return !loading.IsRunning(); });
    EXPECT_EQ(ConfigManager::Version(), server.ConfigVersion());
    EXPECT_EQ(manager.InitError(), "");
}

TEST_F(ConfigLoad, GivesUpOnAStalledDownloadAfterSixSecondsAndWaitsOne) {
    server.Inject(Fault::Stall(), {ConfigPath});
    BeginToLoadConfig(*this);
    // Each try takes 6 s to time out and is followed by 1 s of waiting: 6, then 6 + 1 + 6 = 13,
    // then 20.
    EXPECT_EQ(FailuresUntilPopup(), (std::vector<long>{6, 13, 20}));
    EXPECT_EQ(manager.InitError(), "Error downloading config 'TimeoutError' from '" + server.ConfigUrl() + "'");
}

TEST_F(ConfigLoad, ABrokenFileLeavesTheActiveOneAlone) {
    LoadConfig(*this, {"early-access"});
    const int rev = ConfigManager::Rev(), version = ConfigManager::Version();
    ServeCountdown(22);
    // Three kinds of damage, each for one request, use up the three tries of the next load. With
    // the good load before them that makes the four requests counted below.
    server.Inject(Fault::BrokenBody(), {ConfigPath, 1});
    server.Inject(Fault::CutOff(), {ConfigPath, 1});
    server.Inject(Fault::Body(""), {ConfigPath, 1});
    // The second pass loads again at once, sends nothing and must find the same state as the
    // first.
    for (int times = 0; times < 2; ++times) {
        LoadConfig(*this);
        EXPECT_FALSE(closePopup) << "the active one is good enough";
        EXPECT_EQ(server.Requests(ConfigPath).size(), 4u) << "and the next load has to wait";
        EXPECT_NE(manager.InitError().find("from '" + server.ConfigUrl() + "': "), std::string::npos);
        EXPECT_EQ(ConfigManager::Version(), version);
        EXPECT_EQ(ConfigManager::Rev(), rev);
        EXPECT_EQ(Countdown(), inEarlyAccess);
    }
    // The old file without its bucket is still usable after the failures; the new 22 arrives once
    // the second of waiting is over.
    manager.UpdateTestBuckets({});
    EXPECT_NE(Countdown(), inEarlyAccess);
    Play(1);
    LoadConfig(*this);
    EXPECT_EQ(Countdown(), 22);
}

TEST_F(ConfigLoad, OneThatIsStoppedWhileItParsesChangesNothing) {
    ServeCountdown(11);
    LoadConfig(*this, {"early-access"});
    const int version = ConfigManager::Version();
    for (const bool isBroken : {false, true}) {
        ServeCountdown(22);
        if (isBroken)
            server.Inject(Fault::BrokenBody(), {ConfigPath, 1});
        const RoutineHandle loading = BeginToLoadConfig(*this);
        // One frame brings the load as far as its parsing; the assertion makes sure that it is
        // stopped in the middle and not after its end.
        Frame();
        ASSERT_TRUE(loading.IsRunning());
        loading.Stop();
        // Gives work left over from the stopped load the time to do its harm before the checks.
        Frames(3);
    }
    EXPECT_EQ(ConfigManager::Version(), version);
    // The bucket's 7200 would hide a changed file, so it is removed to show the 11 of the first
    // one.
    manager.UpdateTestBuckets({});
    EXPECT_EQ(Countdown(), 11);
}

TEST_F(ConfigLoad, ACopyThatCannotBeWrittenDoesNotStopIt) {
    // A folder stands where the copy should go, so writing it fails. The load still has to end
    // well, with a single error reported.
    std::filesystem::create_directories(host.facts.persistentFolder / "config.bin/in-the-way");
    LoadConfig(*this);
    Frame();
    EXPECT_EQ(ConfigManager::Version(), server.ConfigVersion());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(ConfigLoad, InstallsTheTranslationsOfEachFile) {
    server.ChangeConfig([](Config::Data& data) {
        data.localizationData = Config::LocalizationData("German", {{"SKIP", Config::Create("SKIP", "Weiter")}});
    });
    LoadConfig(*this);
    EXPECT_EQ(Config::LocalizedValue(LocalizedButtonStrings::SKIP), "Weiter");

    // A file without translations must also clear those of the file before, which brings back the
    // built-in text.
    server.ChangeConfig([](Config::Data& data) { data.localizationData.reset(); });
    LoadConfig(*this);
    EXPECT_EQ(LocalizationManager::Data(), nullptr);
    EXPECT_EQ(Config::LocalizedValue(LocalizedButtonStrings::SKIP), "Skip");
}

using ConfigInTheGame = Testing::GameTest;

TEST_F(ConfigInTheGame, ComesWithTheSignInAndFollowsThePlayersBuckets) {
    server.EditNewPlayers([](Profile::Player& player) { player.testBuckets = {"early-access"}; });
    Start();
    EXPECT_EQ(Countdown(), inEarlyAccess);

    server.EditPlayer([](Profile::Player& player) { player.testBuckets = {"control"}; });
    // The poll brings the edited player to the game, and the config has to drop the early-access
    // settings with it.
    App().ServerConnection()->RequestPlayerPoll();
    PlayUntil([] { return ProfileManager::Player()->testBuckets.contains("control"); });
    EXPECT_NE(Countdown(), inEarlyAccess);
}

TEST_F(ConfigInTheGame, IsLoadedAnewAfterARestartInTheMiddleOfItsLoad) {
    server.RecordRequests();
    server.Inject(Fault::Stall(), {ConfigPath, 1});
    Launch();
    PlayUntil([&] { return server.HeldReplies() > 0; });
    App().RestartApp();
    Frame();
    // The reply to the load from before the restart arrives now. It must not be activated, hence
    // the null data after three more frames.
    server.Release();
    Frames(3);
    EXPECT_EQ(ConfigManager::Data(), nullptr);
    PlayUntilShown("UIAskForNameScreenView");
    EXPECT_EQ(server.Requests(ConfigPath).size(), 2u);
    // Two requests but one revision: of the two loads just the second was activated.
    EXPECT_EQ(ConfigManager::Rev(), 1);
}

} // namespace
} // namespace Quarrow::Vexa
