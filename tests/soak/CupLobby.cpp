#include "tests/support/game/CupLobby.h"

#include "app/pools/VexaPoolManager.h"
#include "protocol/config.h"
#include "runtime/device/DesktopFacts.h"
#include "runtime/motion/Tween.h"
#include "tests/support/game/GameTest.h"
#include "tournament/ZentideManager.h"

namespace Quarrow::Vexa {
namespace {

using CupLobbySoak = Testing::GameTest;

/// Every second, the channel tells of thirty reactions and twenty arrivals. No frame is drawn, because the renderer
/// keeps room for the largest picture so far.
TEST_F(CupLobbySoak, AStormLeavesNothingBehind) {
    constexpr int reactions = 30, arrivals = 20, longestFlight = 8;
    server.ChangeConfig([](Config::Data& data) { // so that the same number is always in flight
        Config::ZentLobbySettings& settings = *data.zentLobbySettings;
        settings.emoticonMinTimeOnScreen = settings.emoticonMaxTimeOnScreen;
        settings.portraitMinTimeOnScreen = settings.portraitMaxTimeOnScreen;
        settings.emoticonsRandomOffset = settings.portraitRandomOffset = 0;
    });
    StartAtHome();
    PlayUntil([] { return App().ZentideManager()->ZentEventInfo()->phase == EventPhase::Main; }, 300);
    const Testing::CupLobby lobby(*this);
    PlayUntilShown("UIZentLobbyView");
    const auto storm = [&](int minutes) {
        for (int second = 0; second < minutes * 60; ++second) {
            Testing::CupLobby::Send(reactions, second, std::vector<std::string>(arrivals, "Someone"));
            Play(1);
        }
        Play(longestFlight);
        TakeSounds();
    };
    const auto counts = [] {
        return std::vector{std::size_t(Scene::ObjectCount()), std::size_t(App().PoolManager()->Object().ChildCount()),
                           Routines::Current().Count(), Tweens::Current().Count()};
    };

    storm(8); // two rounds of cups
    const std::vector<std::size_t> before = counts();
    const std::int64_t heap = ReadDesktopUsage({}).heapUsedBytes;
    storm(8);
    const std::int64_t growth = ReadDesktopUsage({}).heapUsedBytes - heap;
    std::cout << "The heap had " << heap << " bytes, and grew by " << growth << '\n';
    EXPECT_EQ(counts(), before);
    EXPECT_LT(growth, 32 << 10);
}

} // namespace
} // namespace Quarrow::Vexa
