#include "backend/ProgressWatch.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using Transfer = Testing::StageTest;

TEST_F(Transfer, StallsOnlyWhileItsProgressStandsStill) {
    ProgressWatch watch(6);
    for (const double progress : {0.1, 0.2, 0.3}) {
        EXPECT_FALSE(watch.HasStalled(progress));
        clock.Advance(5.9);
        EXPECT_FALSE(watch.HasStalled(progress));
        clock.Advance(0.2);
        EXPECT_TRUE(watch.HasStalled(progress));
    }
}

} // namespace
} // namespace Quarrow::Vexa
