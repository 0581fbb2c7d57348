/*
 * Checks which tournament window GetCurrentZentEventInfo() picks for the player's region and the
 * server's time, and what the window says about its lobby. At() moves the server's clock and
 * returns the window of that moment; it needs a started game with a tournament to find, as it
 * takes the value without asking.
 */
#include "backend/ZentEventInfo.h"

#include "app/profile/ProfileManager.h"
#include "runtime/core/Time.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using namespace std::chrono_literals;
using Config::EventPhase;

struct ZentEventInfoTest : Testing::GameTest {
    ZentEventInfo At(Ticks time) const {
        // Times count from the fixture's beginning. The clock may have moved since, so the offset
        // is taken from its present reading.
        Time::SetServerOffset(monday + time - clock.Utc());
        return GetCurrentZentEventInfo().value();
    }

    const Instant monday = clock.Utc();
};

TEST_F(ZentEventInfoTest, TheLobbyClosesShortlyBeforeTheGameStarts) {
    StartAtHome();
    // The quick cup begins every four minutes. Its lobby opens 45 s later and lasts a minute.
    const std::tuple<Ticks, EventPhase, bool, Ticks, Ticks, Ticks> cases[] = {
        {8min, EventPhase::Preview, false, 45s, 0s, 0s},
        {8min + 45s, EventPhase::Main, false, 0s, 55s, 60s},
        {9min + 40s, EventPhase::Main, false, 0s, 0s, 5s},
        {9min + 40s + Ticks(1), EventPhase::Main, true, 0s, 0s, 5s - Ticks(1)},
        {10min, EventPhase::Main, true, 0s, 0s, 0s},
        {11min + 50s, EventPhase::Recap, true, 0s, 0s, 0s},
    };
    // In the round from 8:00 the lobby opens at 8:45, closes at 9:40 and the game starts at 9:45,
    // so 55 s and 60 s remain at the opening. At exactly 9:40 the lobby is still open, one tick
    // later it is closed. Times that have passed stay at zero.
    for (const auto& expected : cases) {
        const Ticks time = std::get<0>(expected);
        const ZentEventInfo window = At(time);
        // The time stands in both tuples so that a failure shows which case it was.
        EXPECT_EQ(std::tuple(time, window.phase, window.LobbyClosed(), window.PreviewRemainingTime(),
                             window.LobbyCloseRemainingTime(), window.GameStartRemainingTime()),
                  expected);
    }
    EXPECT_TRUE(At(9min).ToString().ends_with("\nLobbyCloseData:2027-01-04 00:09:40"));
    EXPECT_EQ(At(10min).CalculateTotalPrizeDrawsAmount(), 2500);
}

TEST_F(ZentEventInfoTest, OnlyARegionWithoutTournamentsHasThoseOfTheDefaultOne) {
    // Without a repeat the event has a single run, so a region can have tournaments of its own and
    // none at the moment. The last case expects no window then, rather than the Quick Cup.
    server.ChangeConfig([](Config::Data& data) { data.events["harbour-cup"].repeatSeconds = 0; });
    StartAtHome();
    // Four days after Monday, at eight in the evening.
    const Ticks fridayEvening = std::chrono::days(4) + 20h;
    const std::tuple<const char*, Ticks, std::string> cases[] = {{"world", 10min, "Quick Cup"},
                                                                 {"world", fridayEvening, "Friday Cup"},
                                                                 {"new-zealand", 10min, "Quick Cup"},
                                                                 {"australia", 10min, ""}};
    for (const auto& [region, time, title] : cases) {
        ProfileManager::Player()->zentideInfo->regionId = region;
        const ZentEventInfo window = At(time);
        EXPECT_EQ(window.zentideEvent ? window.zentideEvent->title : "", title) << region;
        EXPECT_EQ(window.phase == EventPhase::NonEvent, title.empty()) << region;
    }
}

TEST_F(ZentEventInfoTest, WithoutTournamentsThereIsNoWindow) {
    // Asked before the game has started, so there is no config or player to go by yet.
    EXPECT_FALSE(GetCurrentZentEventInfo());
    server.ChangeConfig([](Config::Data& data) { data.zentideEvents.clear(); });
    StartAtHome();
    EXPECT_FALSE(GetCurrentZentEventInfo());
}

} // namespace
} // namespace Quarrow::Vexa
