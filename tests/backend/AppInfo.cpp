/*
 * Checks the texts AppInfo builds from its templates, the device name it reports, and how many
 * frames the startup routines take. Facts and states are set on the fixture's host first, then
 * AppInfo or StartupManager is asked for the result.
 */
#include "backend/AppInfo.h"

#include "app/profile/ProfileManager.h"
#include "backend/StartupManager.h"
#include "backend/auth/DeviceAuthToken.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using AppInfoTest = Testing::GameTest;

TEST_F(AppInfoTest, FillsItsPlacesBeforeAndAfterTheSignIn) {
    host.facts.app.version = "2.5.1";
    // The fixture's own number is set aside and put back before Start(), so 12345 serves the first
    // check alone.
    const int fitsTheServer = std::exchange(host.facts.app.buildNumber, 12345);
    // Before a sign-in {config} gives -1 and {datsha1} nothing, while n/a is padded on the left to
    // the four characters of {gamerid,4}, hence the two spaces.
    EXPECT_EQ(AppInfo::GetAppInfoString("{version} ({config}, {build}) {gamerid,4} {screensize} {specname}{datsha1}"),
              "2.5.1 (-1, 12345)  n/a 480x1038 Production");
    host.facts.app.buildNumber = fitsTheServer;
    Start();
    EXPECT_EQ(AppInfo::GetAppInfoString("{config} {gamerid} {datsha1} {serverurl}"),
              std::to_string(server.ConfigVersion()) + " " + ProfileManager::Player()->basicInfo->gamerId + " "
                  + DeviceAuthToken::ComputeSHA1(host.DeviceToken()) + " " + server.ServerUrl());
}

TEST_F(AppInfoTest, EscapesTheQuotesOfTheModel) {
    host.facts.maker = "Acme";
    host.facts.model = R"(Slate 7")";
    EXPECT_EQ(AppInfo::Instance().DeviceType(), R"(Acme-Slate 7\")");
}

TEST_F(AppInfoTest, TheRunSettingsWaitAtMostThreeFramesForTheAdvertisingId) {
    const auto framesOfWaiting = [&] {
        const RoutineHandle applying = AppInfo::Instance().StartRoutine(StartupManager::ApplyRunSettings());
        int frames = 0;
        // The bound of ten ends the loop even if the routine hangs.
        for (; applying.IsRunning() && frames < 10; ++frames)
            Frame();
        return frames;
    };
    EXPECT_EQ(framesOfWaiting(), 0);
    host.status.advertisingId.state = AdvertisingId::State::NotInitialized;
    EXPECT_EQ(framesOfWaiting(), 3);

    // Drops the calls made so far, so that at(0) below is the first one since WaitForStartup()
    // began.
    host.TakeCalls();
    const RoutineHandle waiting = AppInfo::Instance().StartRoutine(StartupManager::WaitForStartup());
    PlayUntil([&] { return !waiting.IsRunning(); });
    EXPECT_TRUE(StartupManager::Instance().IsStartupCompleted());
    EXPECT_TRUE(host.TakeCalls().at(0).starts_with("KeepAwake"));
}

} // namespace
} // namespace Quarrow::Vexa
