/*
 * Checks clocks, timelines, pooled objects and coroutines against a time that the tests push
 * forward by hand. Timelines and request queues are driven through After, whose updates make calls
 * that append words to the shared string heard, so one comparison covers which calls came, how
 * often and in which order. Component tests build objects and let Play run the scene for spans
 * just short of a limit and then past it.
 */
#include "app/pools/ObjectPool.h"
#include "app/time/ActionCallerController.h"
#include "app/time/CoroutineUtil.h"
#include "app/time/RefreshableValue.h"
#include "app/time/SystemClock.h"
#include "app/time/TimedDestroy.h"
#include "app/time/TimedKill.h"
#include "runtime/scene/FieldList.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Vexa {
namespace {

class TimedCallsTest : public Testing::StageTest {
protected:
    TimelineCaller::CallAction Says(std::string word) {
        return [this, word](float) { heard += word; };
    }
    std::function<void(int)> Counts(std::string word) {
        return [this, word](int i) { heard += word + std::to_string(i); };
    }
    template <class Timeline>
    std::string After(Timeline& timeline, float seconds) {
        timeline.Update(seconds);
        return std::exchange(heard, {});
    }

    std::string heard;
};

TEST_F(TimedCallsTest, AClockCountsWhileItRuns) {
    SystemClock stopwatch;
    stopwatch.Start();
    clock.Advance(1.5);
    EXPECT_EQ(stopwatch.GetDeltaTime(), 1.5);
    stopwatch.Stop();
    clock.Advance(10);
    stopwatch.Start();
    clock.Advance(0.25);
    // The 10 seconds that passed while it was stopped count for neither value: the elapsed time is
    // 1.5 + 0.25.
    EXPECT_EQ(stopwatch.GetDeltaTime(), 0.25);
    EXPECT_EQ(stopwatch.GetElapsedTime(), 1.75);
    stopwatch.Reset();
    clock.Advance(1);
    EXPECT_EQ(stopwatch.GetDeltaTime(), 0);
}

TEST_F(TimedCallsTest, ATimelineMakesItsCallsInOrderOnceTheirTimeIsPassed) {
    TimelineCaller timeline;
    timeline.OnFinish.Add([this](TimelineCaller&) { heard += "."; });
    // A call is due once the time is strictly past it. These two are meant for 1 and 3, so they
    // are silent at 1, sound at 2 and at 3.5, and the last one finishes the timeline.
    timeline.AddCallWithInterval(2, 1, 2, 0, Says("c"));
    timeline.AddCalls(2, 0, Says("b"));
    timeline.AddCall(-1, Says("a"));
    timeline.Run();
    timeline.AddCall(0.5f, Says("lost"));
    EXPECT_EQ(After(timeline, 0), "a");
    EXPECT_EQ(After(timeline, 1), "bb");
    EXPECT_EQ(After(timeline, 1), "c");

    timeline.Stop();
    // Added behind the current time of 2, this call is not made up for; it comes only after Reset.
    timeline.AddCall(1.5f, Says("past"));
    EXPECT_EQ(After(timeline, 5), "");
    timeline.Run();
    EXPECT_EQ(After(timeline, 1.5f), "c.");
    timeline.Run();
    EXPECT_FALSE(timeline.IsRunning());

    heard.clear();
    timeline.Reset();
    timeline.Run();
    EXPECT_EQ(After(timeline, 9), "abbcpastc.");
}

TEST_F(TimedCallsTest, RequestsTakeTurnsOnFreshTimelines) {
    ActionCallerController calls;
    calls.CreateCaller(Counts("a"), 3, 0.5f);
    calls.CreateCaller(Counts("none"), 0, 0.5f);
    calls.CreateCaller(Counts("b"), 2, 1);
    calls.CreateCaller(Counts("c"), 1, 1);
    // The calls of a are due at 0, 0.5 and 1, and the steps reach 0.5, 0.75 and 9.75. What the
    // long step has to spare is not handed on: b starts at 0 with the next update. The request for
    // no calls costs no update.
    const std::pair<float, const char*> steps[] = {{0, ""},   {0.5f, "a0"}, {0.25f, "a1"}, {9, "a2"},
                                                   {1, "b0"}, {0.5f, "b1"}, {0.5f, "c0"},  {9, ""}};
    for (const auto& [seconds, made] : steps)
        EXPECT_EQ(After(calls, seconds), made);
}

TEST_F(TimedCallsTest, ChanceDelaysCallsButKeepsTheirOrder) {
    ActionCallerController calls;
    calls.CreateCaller(Counts(""), 10, 0.01f, 5);
    EXPECT_EQ(After(calls, 0.001f), "");
    // Undelayed, the last call is due at 0.09; the longest delay of 5 puts it at 5.09, just under
    // the 5.101 reached here.
    EXPECT_EQ(After(calls, 5.1f), "0123456789");
}

TEST_F(TimedCallsTest, AnActionMayTearDownAndBeginAnew) {
    ActionCallerController calls;
    calls.CreateCaller(
        [&](int) {
            // The lambda still uses its captures after TearDown, so the controller must keep a
            // running action alive.
            calls.TearDown();
            calls.CreateCaller(Counts("new"), 1, 0);
            heard += "torn";
        },
        3, 0);
    calls.CreateCaller(Counts("queued"), 1, 0);
    EXPECT_EQ(After(calls, 1), "torn");
    EXPECT_EQ(After(calls, 1), "new0");
    EXPECT_EQ(After(calls, 1), "");
}

TEST_F(TimedCallsTest, AnObjectGoesBackToItsPoolAfterItsSecondsAtEveryUse) {
    resources.Write("Spark.xml", R"(<Object> <TimedDestroy seconds="0.5"/> </Object>)");
    ObjectPool pool(Resources::LoadTemplate("Spark"), 1, SceneObject::Create("Sparks"), false);
    for (int use = 0; use < 2; ++use) {
        const Ref<SceneObject> spark = pool.SpawnObject(true);
        // Too late for this use, whose wait has begun, and without effect on the next.
        spark->GetComponent<TimedDestroy>()->seconds = 9;
        Play(0.4);
        EXPECT_TRUE(pool.IsAlive(spark));
        Play(0.2);
        EXPECT_FALSE(pool.IsAlive(spark));
    }
}

struct Victim : Component {
    static void Fields(FieldList& f) { f.Operation("Kill", &Victim::Kill); }
    void Kill() { ++kills; }
    int kills = 0;
};

TEST_F(TimedCallsTest, AKillWaitsInScaledTimeAndTheUnscaledWaitDoesNot) {
    const Ref<Victim> victim = Make(R"(<Object> <TimedKill seconds="0.5"/> </Object>)")->AddComponent<Victim>();
    Time::SetScale(0.5f);
    EXPECT_FALSE(FastNullRoutineExtensions::StartRoutine_FastNull(*victim, CoroutineUtil::WaitForSeconds(0)));
    const RoutineHandle wait =
        FastNullRoutineExtensions::StartRoutine_FastNull(*victim, CoroutineUtil::WaitForSeconds(0.5));
    Play(0.4);
    EXPECT_TRUE(wait.IsRunning());
    Play(0.4);
    EXPECT_FALSE(wait.IsRunning());
    // After 0.8 unscaled seconds only 0.4 scaled ones have passed; the next second brings them to
    // 0.9.
    EXPECT_EQ(victim->kills, 0);
    Play(1);
    EXPECT_EQ(victim->kills, 1);
}

TEST_F(TimedCallsTest, AKillComesOnceHoweverOftenItsObjectIsHidden) {
    const Ref<Victim> victim = Make(R"(<Object> <TimedKill seconds="0.5"/> </Object>)")->AddComponent<Victim>();
    const auto hide = [&] {
        victim->Object().SetActive(false);
        Frame();
        victim->Object().SetActive(true);
    };
    Play(0.3);
    hide();
    Play(0.3);
    // Hiding starts the wait anew: 0.6 seconds in sum do not kill, 0.6 since the last showing do.
    EXPECT_EQ(victim->kills, 0);
    Play(0.3);
    EXPECT_EQ(victim->kills, 1);
    hide();
    Play(1);
    EXPECT_EQ(victim->kills, 1);
}

TEST_F(TimedCallsTest, AValueIsRefreshedOnlyWhenItIsStale) {
    const Ref<Victim> caller = SceneObject::Create("Caller")->AddComponent<Victim>();
    RefreshableValue<int> value([] { return CoroutineUtil::WaitForSeconds(1); }, [] { return 7; });
    EXPECT_FALSE(value.WaitForRefreshRoutine(*caller));
    value.ValueNeedsRefresh();
    EXPECT_TRUE(value.WaitForRefreshRoutine(*caller).IsRunning());
    value.ValueDidRefresh();
    EXPECT_FALSE(value.WaitForRefreshRoutine(*caller));
    EXPECT_EQ(value.Value(), 7);
}

} // namespace
} // namespace Quarrow::Vexa
