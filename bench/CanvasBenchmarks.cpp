// A leaderboard of 100 rows in one column, of which the screen shows 13.
#include "runtime/canvas/HitTest.h"
#include "runtime/canvas/Layout.h"
#include "runtime/stage/Stage.h"
#include "runtime/text/Text.h"

#include <benchmark/benchmark.h>

namespace {

using namespace Quarrow;
using namespace Runtime;

// Built by each benchmark ahead of its loop, so that making the rows isn't timed.
struct LongList : Testing::Stage {
    LongList() {
        for (int row = 0; row < 100; ++row)
            Make("<Object template='kit/RankRow'/>", column);
        for (const Ref<Text>& label : column->GetComponentsInChildren<Text>())
            label->SetContent("98,214");
        // One frame is drawn in advance, to keep the work of a first frame out of the
        // measurements.
        DrawnFrame();
    }

    // Initialized before the constructor's body runs, which already needs it as the parent of the
    // rows.
    const Ref<SceneObject> column = Make(R"(<Object> <Canvas/>
        <Object name="Column" anchors="top-fill">
          <VerticalLayoutGroup padding="16" spacing="5" childWidth="expand"/> <SizeFitter height="preferred"/>
        </Object> </Object>)")
                                        ->Find("Column");
};

// Nothing changes between the rounds, so this is the cost of a frame for a list at rest.
void DrawLongList(benchmark::State& state) {
    LongList list;
    for (auto _ : state)
        list.DrawnFrame();
}

void LayOutLongList(benchmark::State& state) {
    const LongList list;
    // Asks for the layout directly, without drawing a frame.
    for (auto _ : state)
        Layout::RebuildNow(*list.column);
}

void TouchLongList(benchmark::State& state) {
    const LongList list;
    // The result is unused, and DoNotOptimize keeps the compiler from dropping the search for it.
    for (auto _ : state)
        benchmark::DoNotOptimize(HitTest::At({240, 500}));
}

} // namespace

BENCHMARK(DrawLongList)->Unit(benchmark::kMicrosecond);
BENCHMARK(LayOutLongList)->Unit(benchmark::kMicrosecond);
BENCHMARK(TouchLongList)->Unit(benchmark::kMicrosecond);
