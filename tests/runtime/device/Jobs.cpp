/*
 * Runs work on other threads and checks when its result or failure comes back to the frame loop.
 * Settle lets running work finish, but a routine that waits for a job goes on only in the next
 * frame.
 */
#include "runtime/device/Jobs.h"

#include "runtime/scene/FieldList.h"
#include "tests/support/StageTest.h"

#include <latch>

namespace Quarrow::Runtime {
namespace {

using JobsTest = Testing::StageTest;

template <class Work>
Routine Await(Work work, int* result) {
    const auto job = Jobs::Run(std::move(work));
    co_await job;
    *result = job.Result();
}

Ref<Component> NewStarter() {
    return SceneObject::Create("Starter")->AddComponent<Component>();
}

TEST_F(JobsTest, ARoutineGetsTheResultInTheNextFrame) {
    int result = 0;
    // The work owns a unique_ptr, so it must be moved all the way and never copied.
    NewStarter()->StartRoutine(Await([owned = std::make_unique<int>(42)] { return *owned; }, &result));
    Settle();
    EXPECT_EQ(result, 0);
    Frame();
    EXPECT_EQ(result, 42);
}

TEST_F(JobsTest, AFailureReachesWhoeverHoldsTheJobAndElseTheLog) {
    const Job<> held = Jobs::Run([] { throw std::out_of_range("held"); });
    Jobs::Run([] { throw Exception("dropped"); });
    // Before the frame the job has no outcome yet, and asking for it throws a different exception
    // from the one the work threw.
    EXPECT_THROW(held.Result(), Exception);
    Frame();
    EXPECT_THROW(held.Result(), std::out_of_range);
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"dropped"});
}

TEST_F(JobsTest, JobsRunSideBySideAndOutliveTheirStarter) {
    // The jobs can't finish before the count_down below, so a frame that waited for them would
    // hang.
    settlesBeforeFrames = false;
    std::latch meeting(3);
    std::atomic<int> ended = 0;
    int result = 0;
    const Ref<Component> starter = NewStarter();
    const auto meet = [&] {
        // Needs both jobs and the test to arrive. Run one after the other, the first would wait
        // forever.
        meeting.arrive_and_wait();
        return ++ended;
    };
    starter->StartRoutine(Await(meet, &result));
    starter->StartRoutine(Await(meet, &result));
    Frames(2);
    starter->Object().Destroy();
    Frame();

    meeting.count_down();
    Settle();
    Frame();
    EXPECT_EQ(ended, 2);
    // Destroying the starter ended its routines, so nothing was written although both jobs ran to
    // their end.
    EXPECT_EQ(result, 0);
}

} // namespace
} // namespace Quarrow::Runtime
