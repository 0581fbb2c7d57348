/*
 * Checks how ServerTimeManager derives the server's clock from samples and keeps it running on the
 * device's. Sample() reports a time a given number of milliseconds ahead, and Ahead() reads back
 * the resulting lead.
 */
#include "backend/ServerTimeManager.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using namespace std::chrono_literals;

struct ServerClock : Testing::StageTest {
    /// The server tells a time so many milliseconds after the device's.
    void Sample(std::int64_t ahead, bool timeTravel = false) {
        const auto device = std::chrono::floor<std::chrono::milliseconds>(Time::DeviceUtc().time_since_epoch());
        manager.SetServerTime(device.count() + ahead, timeTravel);
    }
    static Ticks Ahead() { return ServerTimeManager::GetUTC() - Time::DeviceUtc(); }

    ServerTimeManager& manager = ServerTimeManager::Instance();
};

TEST_F(ServerClock, FollowsTheMeanOfTheLastThreeSamples) {
    EXPECT_EQ(Ahead(), 0ms);
    // The fourth sample pushes out the first: (2000 + 3000 + 6000) / 3 is 3666.7, rounded to 3667.
    for (const auto& [sample, ahead] : {std::pair(1000, 1000ms), {2000, 1500ms}, {3000, 2000ms}, {6000, 3667ms}}) {
        Sample(sample);
        EXPECT_EQ(Ahead(), ahead);
    }
    clock.Advance(100);
    EXPECT_EQ(Time::ServerUtc(), Time::DeviceUtc() + 3667ms);
}

TEST_F(ServerClock, RunsOnAfterAResetUntilTheNextSampleAloneSetsIt) {
    Sample(1000);
    Sample(3000);
    manager.ResetSamples();
    // The reset keeps the mean of 1 s and 3 s in force. The next sample then counts alone, without
    // the old ones.
    EXPECT_EQ(Ahead(), 2s);
    Sample(-9000);
    EXPECT_EQ(Ahead(), -9s);
}

TEST_F(ServerClock, BeginsAnewWhenTimeTravelBeginsOrEnds) {
    std::vector<std::pair<bool, Ticks>> changes;
    // The lead is recorded inside the handler, which shows that the new time already holds when
    // listeners are told.
    manager.OnGlobalTimeTravelChanged.Add([&] { changes.emplace_back(manager.GlobalTimeTravel(), Ahead()); });
    Sample(1000);
    Sample(50'000, true);
    Sample(70'000, true);
    // The mean of 50 s and 70 s; the sample from before the time travel is left out.
    EXPECT_EQ(Ahead(), 60s);
    Sample(2000);
    EXPECT_EQ(changes, (decltype(changes){{true, 50s}, {false, 2s}}));
}

TEST_F(ServerClock, StaysInTheCalendarWhateverTheServerSays) {
    // Three of the largest number fill the mean, where a plain sum would overflow. The result is
    // held at the last whole second of the calendar.
    for (int i = 0; i < 3; ++i)
        manager.SetServerTimeSeconds(INT64_MAX, false);
    EXPECT_EQ(ServerTimeManager::GetUTC(), std::chrono::floor<std::chrono::seconds>(MaxInstant));
    EXPECT_EQ(ServerTimeManager::FromEpoch(INT64_MIN), MinInstant);
    EXPECT_EQ(ServerTimeManager::ConverToUnixSeconds(ServerTimeManager::FromEpoch(1900)), 1);
    // One millisecond before the epoch is second -1, as the division rounds down and not towards
    // zero.
    EXPECT_EQ(ServerTimeManager::ConverToUnixSeconds(ServerTimeManager::FromEpoch(-1)), -1);
}

} // namespace
} // namespace Quarrow::Vexa
