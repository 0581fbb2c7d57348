/*
 * Runs coroutines on an owner component and records in a story what they reached and in which
 * frame. Note adds the frame number to each word, so the expected text fixes the timing as well as
 * the order. The small routines of the fixture are building blocks which the tests nest, stop, or
 * cut off by hiding or destroying the owner. Work marked as unreached lies behind a point where
 * its routine must have ended.
 */
#include "runtime/core/Time.h"
#include "runtime/scene/AtEnd.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

class RoutineTest : public Testing::StageTest {
protected:
    void Note(const std::string& what) { story += what + "@" + std::to_string(Time::FrameCount()) + " "; }

    Routine After(int frames, std::string what) {
        for (int frame = 0; frame < frames; ++frame)
            co_await NextFrame();
        Note(what);
    }
    // Takes a pointer because the tests fill in the handle after this has started. The first wait
    // gives them time for that, as a routine runs up to its first wait within StartRoutine.
    Routine Behind(RoutineHandle* other, std::string what) {
        co_await NextFrame();
        co_await *other;
        Note(what);
    }
    Routine Fail() {
        co_await NextFrame();
        throw Exception("broken");
    }
    Routine Waits(bool* flag) {
        co_await After(0, "nested");
        co_await After(1, "frame");
        co_await Seconds(0.05);
        Note("scaled");
        co_await RealSeconds(0.05);
        Note("real");
        co_await Until([&] { return *flag; });
        // A condition that already holds costs no frame, so both waits end in the same one.
        co_await Until([&] { return *flag; });
        Note("until");
    }
    Routine Catches() {
        try {
            co_await Fail();
        } catch (const Exception& exception) {
            Note(exception.what());
        }
        co_await Fail();
        Note("unreached");
    }
    // The unnamed pointer lives as long as the coroutine's frame, so its use count tells the test
    // when that frame is freed.
    Routine Holds(std::shared_ptr<int>, bool hidesOwner) {
        co_await NextFrame();
        owner->Object().SetActive(!hidesOwner);
        Note("goes on");
        co_await After(5, "unreached");
    }

    Routine Completes(std::string what, int frames) {
        const AtEnd complete(*owner, [this, what] { Note(what); });
        co_await After(frames, "works");
    }

    struct Counter : Trackable {
        Routine Count() {
            co_await Until([this] { return ++count == 9; });
        }
        Routine Complete(std::string* story) {
            const AtEnd complete(*this, [story] { *story += "unreached"; });
            co_await Seconds(9);
        }
        int count = 0;
    };
    Routine Outlives(Counter* counter) {
        try {
            co_await counter->Count();
        } catch (const NoneException&) {
            Note("gone");
        }
    }

    const Ref<Component> owner = SceneObject::Create("owner")->AddComponent<Component>();
    std::string story;
};

TEST_F(RoutineTest, RunsAtOnceAndThenAsItsWaitsSay) {
    Time::SetScale(0.5f);
    bool flag = false;
    const RoutineHandle handle = owner->StartRoutine(Waits(&flag));
    Frames(12);
    flag = true;
    EXPECT_TRUE(handle.IsRunning());
    Frame();
    // At half speed a frame of 1/60 second counts 1/120, so 0.05 scaled seconds take 6 frames,
    // from 1 to 7. The real 0.05 seconds take 3, up to 10.
    EXPECT_EQ(story, "nested@0 frame@1 scaled@7 real@10 until@13 ");
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_EQ(Routines::Current().Count(), 0u);
}

TEST_F(RoutineTest, OneStartedInAnUpdateWaitsForTheNextFrame) {
    struct Starter : Component {
        void OnStart() override { start(); }
        std::function<void()> start;
    };
    owner->Object().AddComponent<Starter>()->start = [&] { owner->StartRoutine(After(1, "a")); };
    Frames(3);
    EXPECT_EQ(story, "a@2 ");
}

TEST_F(RoutineTest, WaitingForAnotherEndsInTheFrameInWhichThatOneEndsOrIsStopped) {
    RoutineHandle ending, stopped, none;
    owner->StartRoutine(Behind(&ending, "ended"));
    owner->StartRoutine(Behind(&stopped, "stopped"));
    owner->StartRoutine(Behind(&none, "none"));
    ending = owner->StartRoutine(After(2, "a"));
    stopped = owner->StartRoutine(After(9, "b"));
    Frames(3);
    stopped.Stop();
    Frames(9);
    // An empty handle is no wait at all. The one behind "a" started earlier than "a" did and still
    // goes on in the same frame, while a stop between frames is noticed in the next.
    EXPECT_EQ(story, "none@1 a@2 ended@2 stopped@4 ");
}

TEST_F(RoutineTest, AFailureEndsOnlyItsOwnRoutine) {
    const RoutineHandle failing = owner->StartRoutine(Catches());
    owner->StartRoutine(After(3, "other"));
    Frames(3);
    // The first failure comes out of the co_await and is caught. The second isn't, so it ends the
    // routine in frame 2 and is the one error reported.
    EXPECT_EQ(story, "broken@1 other@3 ");
    EXPECT_FALSE(failing.IsRunning());
    EXPECT_EQ(TakeErrors(), std::vector<std::string>{"broken"});
}

TEST_F(RoutineTest, EndsForGoodWithItsObjectButNotWithItsComponentsSwitch) {
    const auto held = std::make_shared<int>();
    owner->SetEnabled(false);
    // The routine hides its own owner: it still runs on to its next wait, and then ends there.
    // Showing the object again doesn't bring it back.
    const RoutineHandle handle = owner->StartRoutine(Holds(held, true));
    owner->StartRoutine(After(2, "unreached"));
    Frame();
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_EQ(held.use_count(), 1);

    EXPECT_FALSE(owner->StartRoutine(After(0, "unreached")).IsRunning());
    EXPECT_EQ(TakeErrors().size(), 1u);

    owner->Object().SetActive(true);
    owner->StartRoutine(Holds(held, false));
    // Destroying waits for the end of the frame, so the routine gets one more step, "goes on@2".
    owner->Object().Destroy();
    Frames(9);
    EXPECT_EQ(story, "goes on@1 goes on@2 ");
    EXPECT_EQ(held.use_count(), 1);
}

TEST_F(RoutineTest, CompletesItsWorkHoweverItEnds) {
    owner->StartRoutine(Completes("done", 0));
    owner->StartRoutine(Completes("stopped", 9)).Stop();
    owner->StartRoutine(Completes("hidden", 9));
    Frame();
    owner->Object().SetActive(false);
    owner->Object().SetActive(true);
    owner->StartRoutine(Completes("destroyed", 9));
    owner->Object().Destroy();
    Frame();
    EXPECT_EQ(story, "works@0 done@0 stopped@0 hidden@1 destroyed@2 ");
}

TEST_F(RoutineTest, AMethodEndsWithItsObjectWhoeverStartedIt) {
    auto counter = std::make_unique<Counter>();
    const RoutineHandle handle = owner->StartRoutine(counter->Count());
    owner->StartRoutine(Outlives(counter.get()));
    owner->StartRoutine(counter->Complete(&story));
    Frame();
    counter.reset();
    Frame();
    EXPECT_FALSE(handle.IsRunning());
    // Count is cut off long before 9, and whoever awaits it gets a NoneException instead of
    // hanging. The AtEnd of Complete stays silent, since the object it was given is gone.
    EXPECT_EQ(story, "gone@2 ");
}

} // namespace
} // namespace Quarrow::Runtime
