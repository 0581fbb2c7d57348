/*
 * Checks how UnlockUtils finds the windows of events by the server's clock. The config gets three
 * events counted in days from the epoch: weekly repeats every seven days, once runs from day 14 to
 * 17, and child repeats like weekly but has once as its parent. ServerSays() sets the present day,
 * and each test asks for the current, next or earliest window.
 */
#include "backend/UnlockUtils.h"

#include "backend/ServerTimeManager.h"
#include "tests/support/game/GameTest.h"
#include "tests/support/game/LoadConfig.h"

namespace Quarrow::Vexa {
namespace {

constexpr std::int64_t day = 86400;
constexpr auto all = EventPhases::PreviewMainRecap;

Instant Day(double days) {
    // FromEpoch() takes milliseconds, whereas the dates of the config below are in seconds.
    return ServerTimeManager::FromEpoch(std::int64_t(days * day * 1000));
}

/// Each phase takes a day.
Config::Event EventFrom(std::string id, int firstDay, int repeatDays, std::string parent = "") {
    // The four dates bound three phases: preview from day 0, main from day 1, recap from day 2,
    // and the end at day 3.
    const auto date = [&](int days) { return Config::DateTimeUTC((firstDay + days) * day); };
    return {id, date(0), date(1), date(2), date(3), int(repeatDays * day), parent};
}

struct Windows : Testing::GameTest {
    Windows() {
        server.ChangeConfig([](Config::Data& data) {
            for (const auto& event :
                 {EventFrom("weekly", 0, 7), EventFrom("once", 14, 0), EventFrom("child", 0, 7, "once")})
                data.events[event.eventId] = event;
        });
        LoadConfig(*this);
        ServerSays(15.5);
    }
    static void ServerSays(double days) { Time::SetServerOffset(Day(days) - Time::DeviceUtc()); }
};

struct Derived : EventInfo {
    int own = 7;
};

TEST_F(Windows, AreFoundOnTheServersClock) {
    const auto now = UnlockUtils::GetEventInfo<Derived>({"unknown", "weekly"}, EventPhases::MainRecap, true);
    // Day 15.5 lies in the repetition that began on day 14, number 2 counting from 0. Main and
    // recap together last from day 15 to 17, and the unknown id is passed over.
    EXPECT_TRUE(now.MatchesOtherEvent({EventPhase::Main, Day(15), Day(17), "", 2})) << now.ToString();
    EXPECT_EQ(now.own, 7);

    const auto next = UnlockUtils::FindForwardEventInfo<Derived>({"weekly"}, EventPhase::Main, true);
    // The next repetition begins on day 21, so its main phase is day 22 to 23.
    EXPECT_TRUE(next.MatchesOtherEvent({EventPhase::Main, Day(22), Day(23), "", 3})) << next.ToString();
    EXPECT_EQ(UnlockUtils::FindForwardEventDate({"weekly"}, EventPhases::Main, false), Day(22));
    // Takes the first run ever, even if it is long over: the recap of weekly began on day 2, that
    // of once on day 16.
    EXPECT_EQ(UnlockUtils::GetEarliestStartTime({"once", "weekly"}, EventPhases::Recap), Day(2));
    EXPECT_EQ(UnlockUtils::EventInfoWithRanges(Config::DateTimeUTC(15 * day), Config::DateTimeUTC(16 * day)).phase,
              EventPhase::Main);
}

TEST_F(Windows, ThatAreNotFoundAreNoneOrNoEvent) {
    // A gap: weekly ended on day 17 and returns on day 21. One method then returns nothing, the
    // other an empty info.
    ServerSays(17.5);
    EXPECT_FALSE(UnlockUtils::GetConfigEventInfo({"weekly"}, all, false));
    EXPECT_TRUE(UnlockUtils::GetEventInfo({"weekly"}, all, false).MatchesOtherEvent({}));
    // An empty list of ids counts as found, with an empty info, and not as a failure.
    EXPECT_TRUE(UnlockUtils::GetConfigEventInfo({}, all, false).value().MatchesOtherEvent({}));
    EXPECT_TRUE(UnlockUtils::FindForwardEventInfo({"once"}, EventPhase::Main).MatchesOtherEvent({}));
}

TEST_F(Windows, HaveTheirParentsTestedAtTheDateOrNow) {
    // On day 22.5 child is in its main phase but its parent is over. GetConfigEventInfo() tests
    // the parent at the date asked for and finds nothing; GetEventInfo() tests it at the present
    // day 15.5 and accepts.
    EXPECT_FALSE(UnlockUtils::GetConfigEventInfo(Day(22.5), {"child"}, all, false));
    EXPECT_EQ(UnlockUtils::GetEventInfo(Day(22.5), {"child"}, all, false).phase, EventPhase::Main);
    // The other way round: the parent runs on the date asked for but no longer at present, so the
    // two answers swap.
    ServerSays(22.5);
    EXPECT_TRUE(UnlockUtils::GetConfigEventInfo(Day(15.5), {"child"}, all, false));
    EXPECT_EQ(UnlockUtils::GetEventInfo(Day(15.5), {"child"}, all, false).phase, EventPhase::NonEvent);
}

} // namespace
} // namespace Quarrow::Vexa
