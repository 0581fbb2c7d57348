/*
 * Reports changes such as pause, focus and quit, and checks what components and subscribers hear.
 * Report only queues a change, and the next frame delivers it, leaving out what changes nothing.
 * The state carries over from one frame to the next, so the same report can be news in one step
 * and an echo in another.
 */
#include "runtime/device/Lifecycle.h"

#include "runtime/scene/FieldList.h"
#include "tests/support/StageTest.h"

namespace Quarrow::Runtime {
namespace {

using enum Lifecycle::Change;

struct Sleeper : Component {
    std::string heard;

    void OnPause(bool paused) override { heard += paused ? "pause " : "resume "; }
    void OnFocus(bool focused) override { heard += focused ? "focus " : "blur "; }
    void OnQuit() override { heard += "quit "; }
};

using LifecycleTest = Testing::StageTest;

TEST_F(LifecycleTest, ComponentsAndSubscribersHearEachChangeOnceInTheNextFrame) {
    const Ref<Sleeper> sleeper = SceneObject::Create("Sleeper")->AddComponent<Sleeper>();
    std::string raised;
    Lifecycle::Current().OnPause.Add([&](bool paused) { raised += paused ? "pause " : "resume "; });
    Lifecycle::Current().OnFocus.Add([&](bool focused) { raised += focused ? "focus " : "blur "; });
    Lifecycle::Current().OnQuit.Add([&] { raised += "quit "; });

    // The steps build on each other, starting awake and with the focus. Losing the focus is heard
    // before a pause and gaining it after the resume, even when they are reported the other way
    // round. After quit nothing more is heard.
    const std::pair<std::vector<Lifecycle::Change>, std::string> steps[] = {
        {{FocusGained, Resume}, ""},
        {{FocusLost, Resume, FocusLost, FocusGained}, "blur focus "},
        {{Pause, FocusLost, Pause}, "blur pause "},
        {{FocusGained, Resume, FocusGained}, "resume focus "},
        {{FocusLost, Pause, Resume}, "blur pause resume "}, // shown again behind another window
        {{Resume, FocusGained}, "focus "},
        {{Quit, Pause, Quit}, "quit "},
    };
    for (const auto& [changes, expected] : steps) {
        std::ranges::for_each(changes, Lifecycle::Report);
        EXPECT_EQ(raised, "");
        EXPECT_FALSE(Lifecycle::HasQuit());
        Frame();
        // Emptied on reading, so the next step sees only its own changes.
        EXPECT_EQ(std::exchange(sleeper->heard, {}), expected);
        EXPECT_EQ(std::exchange(raised, {}), expected);
    }
    EXPECT_TRUE(Lifecycle::HasQuit());
}

TEST_F(LifecycleTest, NothingIsUpdatedAfterTheQuitHooks) {
    struct Worker : Sleeper {
        void Update() override { heard += "update "; }
    };
    const Ref<Worker> worker = SceneObject::Create("Worker")->AddComponent<Worker>();
    Frame();
    Lifecycle::RequestQuit();
    Frame();
    // The frame that quits runs no update either, so "update" is heard just from the frame before.
    EXPECT_EQ(worker->heard, "update quit ");
}

TEST_F(LifecycleTest, AFailingHandlerDoesNotKeepTheGameFromQuitting) {
    // The failure is logged once, and the quit queued behind it in the same frame still goes
    // through.
    Lifecycle::Current().OnLowMemory.Add([] { throw Exception("broken"); });
    Lifecycle::Report(LowMemory);
    Lifecycle::RequestQuit();
    Frame();
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(Lifecycle::HasQuit());
}

} // namespace
} // namespace Quarrow::Runtime
