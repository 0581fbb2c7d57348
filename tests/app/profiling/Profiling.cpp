/*
 * Checks the tools that measure the game's speed: the average frame rate, the log of timed
 * sequences and the counter on the screen. The tests set the length of each frame or move the
 * clock by hand, which makes rates and times exact.
 */
#include "app/profiling/Framerate.h"
#include "app/profiling/FramerateCounter.h"
#include "app/profiling/SequenceProfiler.h"
#include "runtime/canvas/RawImage.h"
#include "runtime/device/Preferences.h"
#include "tests/support/game/GameTest.h"

namespace Quarrow::Vexa {
namespace {

using ProfilingTest = Testing::StageTest;

TEST_F(ProfilingTest, TheFrameRateIsThatOfTheLast60Frames) {
    const Ref<Framerate> rate = SceneObject::Create("Framerate")->AddComponent<Framerate>();
    Frame();
    rate->Setup();
    EXPECT_EQ(Vector2(rate->Average(), rate->StdDev()), Vector2());
    Frame(1);
    // A frame without duration has no rate and must not count, so the average stays at 1.
    Frame(0);
    EXPECT_EQ(rate->Average(), 1);
    for (int i = 0; i < 60; ++i)
        Frame(i % 2 ? 1.0 / 20 : 1.0 / 40);
    // The rates alternate between 40 and 20, so their mean is 30 and each is 10 away from it.
    // Dividing 60 frames by their 2.25 seconds would give about 26.7 instead. The frame at rate 1
    // has dropped out.
    EXPECT_FLOAT_EQ(rate->Average(), 30);
    EXPECT_FLOAT_EQ(rate->StdDev(), 10);
}

TEST_F(ProfilingTest, ASequenceIsWrittenInOrderOfTimeAndInMessagesOfEightLines) {
    std::vector<std::string> messages;
    Log::Current().OnLine.Add([&](const LogLine& line) { messages.push_back(line.message); });
    // Nothing has been started yet, and the calls must still work without leaving a trace in the
    // log.
    SequenceProfiler::Instance()->NewSubSequence("Nobody")->NewEvent("hears");
    SequenceProfiler::Start("A");
    const auto outer = SequenceProfiler::Instance();
    clock.Advance(1.2);
    const auto inner = outer->NewSubSequence("B");
    // Never disposed, so at the stop it yields the warning and its event is left out.
    outer->NewSubSequence("Unfinished")->NewEvent("lost");
    for (const auto& sequence : {inner, outer, inner, outer, inner}) {
        clock.Advance(0.01);
        sequence->NewEvent("x");
    }
    inner->Dispose();
    clock.Advance(0.05);
    // Already disposed at 1,250 ms, so the end stays there with 50.0 ms and isn't moved to 1,300.
    inner->Dispose();
    SequenceProfiler::Stop();
    // Stopping again writes nothing.
    SequenceProfiler::Stop();
    // The nine lines are split after the eighth. Events of both sequences are merged by time, so A
    // and B alternate.
    EXPECT_EQ(messages,
              (std::vector<std::string>{
                  "Sequence Profiler subsequence still running, ignoring",
                  "0ms: A -> Start\n1,200ms: A -> B -> Start\n1,210ms: A -> B -> x\n1,220ms: A -> x\n"
                  "1,230ms: A -> B -> x\n1,240ms: A -> x\n1,250ms: A -> B -> x\n1,250ms: A -> B -> End (50.0ms)\n",
                  "1,300ms: A -> End (1,300.0ms)\n"}));
}

class FramerateCounterTest : public Testing::GameTest {
protected:
    Ref<SceneObject> Counter(bool allowedByBuild) {
        const Ref<SceneObject> counter = Make(R"(<Object template="widgets/FramerateCounter"/>)");
        // Passing true allows the counter; passing false leaves the template's own setting as it
        // is.
        counter->GetComponent<FramerateCounter>()->allowedByBuild |= allowedByBuild;
        Frame();
        return counter;
    }
};

TEST_F(FramerateCounterTest, TakesBothTheBuildAndThePreference) {
    Preferences::SetInt(FramerateCounter::preferenceKey, 1);
    EXPECT_FALSE(Counter(false)->GetComponentInChildren<Graphic>());
    Preferences::SetInt(FramerateCounter::preferenceKey, 0);
    EXPECT_FALSE(Counter(true)->GetComponentInChildren<Graphic>());
}

TEST_F(FramerateCounterTest, ShowsTheRateAndMovesItsColourThroughTheBar) {
    Start();
    OpenWindow();
    const Ref<SceneObject> counter = Counter(true);
    const auto& bar = static_cast<const RenderTexture&>(*counter->GetComponent<RawImage>()->texture);
    const std::pair<int, const char*> cases[] = {{55, "jade"}, {50, "sun"}, {30, "coral"}};
    for (const auto& [rate, colour] : cases) {
        // More frames than the sixty of the average tested above, so the rate of the case before
        // no longer counts.
        for (int i = 0; i < 71; ++i)
            Frame(1.0 / rate);
        EXPECT_EQ(counter->GetComponentInChildren<Text>()->Content(), std::to_string(rate) + ".00 fps");
        // The newest colour is at the right end of the bar.
        EXPECT_EQ(bar.Read().At(99, 0), Parse<Color>(colour));
    }
    // Further left the bar still shows the colour of 50 fps, from before the last change.
    EXPECT_EQ(bar.Read().At(50, 1), Parse<Color>("sun"));
}

} // namespace
} // namespace Quarrow::Vexa
