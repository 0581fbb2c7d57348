/*
 * Feeds frame times to DiagnosticsStats and checks that its payload covers just the latest sixty,
 * beside the host's memory and battery.
 */
#include "realtime/connection/DiagnosticsStats.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using DiagnosticsStatsTest = Testing::StageTest;

TEST_F(DiagnosticsStatsTest, SumsUpTheLastSixtyFrames) {
    host.usage = {.heapUsedBytes = 70, .heapReservedBytes = 90, .battery = 0.5f};
    DiagnosticsStats stats;
    // The 120 frames of 9 must leave no trace; then 30 of 0.25 and 30 of 0.75 give mean 0.5 and
    // deviation 0.25.
    for (int frame = 1; frame <= 180; ++frame)
        EXPECT_EQ(stats.FrameUpdate(frame <= 120 ? 9 : frame % 2 ? 0.25f : 0.75f), frame % 60 == 0) << frame;

    const auto payload = stats.GenerateDiagnosticPayload(1234);
    EXPECT_EQ(payload.step, 1234);
    EXPECT_DOUBLE_EQ(payload.frameTime, 0.5);
    EXPECT_DOUBLE_EQ(payload.frameTimeStddev, 0.25);
    EXPECT_EQ(payload.deltaMin, 0.25);
    EXPECT_EQ(payload.deltaMax, 0.75);
    EXPECT_EQ(payload.usedHeapSize, 70);
    EXPECT_EQ(payload.totalReservedMemory, 90);
    EXPECT_EQ(payload.batteryLevel, 0.5);
}

} // namespace
} // namespace Quarrow::Vexa
