/*
 * Moves a scripted clock by hand and checks the game's clocks, the stopwatch and the stamping of
 * server time, along with a log handler that fails.
 */
#include "runtime/core/Time.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

using namespace std::chrono_literals;
using TimeTest = Testing::StageTest;

TEST_F(TimeTest, OnlyScaledTimeIsScaledAndSparedALongFrame) {
    Time::SetScale(2);
    Frame(0.1);
    Frame(10);
    // No frame follows, so only RealNow sees this second. The long frame counts as 0.25 seconds
    // before scaling: 2 * 0.1 + 2 * 0.25 = 0.7.
    clock.Advance(1);
    EXPECT_FLOAT_EQ(Time::Delta(), 2 * Time::longestDelta);
    EXPECT_NEAR(Time::Now(), 0.7, 1e-6);
    EXPECT_FLOAT_EQ(Time::UnscaledDelta(), 10);
    EXPECT_DOUBLE_EQ(Time::UnscaledNow(), 10.1);
    EXPECT_DOUBLE_EQ(Time::RealNow(), 11.1);
}

TEST_F(TimeTest, TheServersClockRunsOnFromWhatItSaid) {
    const Instant said = Time::DeviceUtc() - 5h;
    Time::SetServerOffset(said - Time::DeviceUtc());
    clock.Advance(3);
    EXPECT_EQ(Time::ServerUtc(), said + 3s);
}

TEST_F(TimeTest, AStopwatchCountsOnlyWhileItRuns) {
    Stopwatch watch;
    for (int round = 0; round < 2; ++round) {
        watch.Start();
        clock.Advance(1);
        // Starting a running watch must not reset it. Each round adds its one second, and the five
        // after Stop are left out.
        watch.Start();
        watch.Stop();
        clock.Advance(5);
    }
    EXPECT_EQ(watch.Elapsed(), 2s);
}

TEST_F(TimeTest, AHandlerOfTheLogMayLogAndFail) {
    Log::Current().OnLine.Add([](const LogLine&) {
        // Must not call this handler again without end, and neither its line nor its exception
        // joins the errors.
        Log::Error("inner");
        throw Exception("inner");
    });
    Log::Error("outer");
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"outer"});
}

} // namespace
} // namespace Quarrow::Runtime
