/*
 * Counts frames in coroutines to check that CoroutineManager stops a single routine by its handle
 * and a whole group by its name.
 */
#include "app/core/CoroutineManager.h"

#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

using CoroutineManagerTest = Testing::StageTest;

Routine CountFrames(int* frames) {
    for (;; ++*frames)
        co_await NextFrame();
}

TEST_F(CoroutineManagerTest, StopsOneGroupAndLeavesTheOthers) {
    const Ref<CoroutineManager> manager = SceneObject::Create("Routines")->AddComponent<CoroutineManager>();
    manager->Initialize({});
    int plain = 0, fading = 0, other = 0;
    const RoutineHandle single = manager->Play(CountFrames(&plain));
    manager->Play("fades", CountFrames(&fading));
    manager->Play("fades", CountFrames(&fading));
    manager->Play("other", CountFrames(&other));
    // Both fades share one counter, so two frames bring it to 2 * 2 = 4, where it stays. The
    // single routine runs one frame more and ends at 3, the other one two more and ends at 4.
    Frames(2);
    manager->Stop("fades");
    manager->Stop("unknown");
    Frame();
    manager->Stop(single);
    Frame();
    EXPECT_EQ(std::vector({plain, fading, other}), std::vector({3, 4, 4}));
    EXPECT_THROW(manager->Play("%Default%", CountFrames(&plain)), std::invalid_argument);
}

} // namespace
} // namespace Quarrow::Vexa
