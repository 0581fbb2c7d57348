/*
 * Checks LookRotation on forward and up vectors that are long, slanted, parallel or zero.
 */
#include "runtime/core/Math.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

using Testing::Near;

TEST(Math, ALookRotationTurnsTheAxesAsFarAsItCan) {
    struct Case {
        Vector3 forward, up, y;
    };
    const float half = std::sqrt(0.5f);
    // The y column is where the up axis must land: up without its share along forward, at length
    // 1. For forward (0, 1, 1), up (0, 1, 0) becomes (0, 0.5, -0.5) and then (0, half, -half).
    // Parallel or zero ups still need a definite answer.
    const Case cases[] = {
        {{0, 0, 3}, {0, 1, 0}, {0, 1, 0}},
        {{-2, 0, 0}, {0, 1, 0}, {0, 1, 0}},
        {{0, 0, -1}, {0, 5, 0}, {0, 1, 0}},
        {{0, -1, 0}, {0, 0, 1}, {0, 0, 1}},
        {{0, 1, 1}, {0, 1, 0}, {0, half, -half}},
        {{1, 0, 0}, {1, 1, 0}, {0, 1, 0}},
        {{0, 4, 0}, {0, 1, 0}, {0, 0, -1}},
        {{0, -4, 0}, {0, 1, 0}, {0, 0, 1}},
        {{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}},
        {{0, 0, 1}, {0, 0, 0}, {0, 1, 0}},
        {{0, 1e-3f, 1e-3f}, {0, 1, 0}, {0, half, -half}},
    };
    for (const auto& [forward, up, y] : cases) {
        const Quaternion rotation = LookRotation(forward, up);
        EXPECT_TRUE(Near(rotation * Vector3(0, 0, 1), glm::normalize(forward)));
        EXPECT_TRUE(Near(rotation * Vector3(0, 1, 0), y));
        EXPECT_NEAR(glm::length(rotation), 1, 1e-4);
    }
    // Without a forward direction there is nothing to turn to, whatever up says.
    EXPECT_EQ(LookRotation({}, {1, 0, 0}), Quaternion());
}

} // namespace
} // namespace Quarrow::Runtime
