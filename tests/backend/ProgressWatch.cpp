/*
 * Checks on a hand-driven clock when ProgressWatch, given a limit of six seconds, calls a transfer
 * stalled.
 */
#include "backend/ProgressWatch.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using Transfer = Testing::StageTest;

TEST_F(Transfer, StallsOnlyWhileItsProgressStandsStill) {
    ProgressWatch watch(6);
    // Steps by half a second until the stall. Exactly 6 s are still allowed, so the answer is 6.5.
    const auto stallsAt = [&](double progress) {
        double passed = 0;
        for (; !watch.HasStalled(progress); passed += 0.5)
            clock.Advance(0.5);
        return passed;
    };
    for (const double progress : {0.1, 0.2, 0.3})
        EXPECT_EQ(stallsAt(progress), 6.5);
    clock.Advance(100); // the game sleeps
    // The 100 s in one jump don't count: the same progress gets its full wait again.
    EXPECT_EQ(stallsAt(0.3), 6.5);
}

TEST_F(Transfer, StallsInAGameThatIsAlwaysSlow) {
    ProgressWatch watch(6);
    bool hasStalled = false;
    // Eight slow frames make 12 s, twice the limit, so leniency towards long frames must not hide
    // a stall.
    for (int frame = 0; frame < 8; ++frame) {
        clock.Advance(1.5);
        hasStalled = watch.HasStalled(0);
    }
    EXPECT_TRUE(hasStalled);
}

} // namespace
} // namespace Quarrow::Vexa
