// What a frame of a whole screen costs, at the two widths that the game is made for.
#include "runtime/canvas/Layout.h"
#include "runtime/text/Typesetting.h"
#include "tests/gallery/GalleryStage.h"
#include "tests/gallery/Page.h"
#include "tests/gallery/Playing.h"

#include <benchmark/benchmark.h>

namespace Quarrow::Gallery {
namespace {

using namespace Runtime;

enum class Driver { Without, With };

/// The counters are per frame.
void Frames(benchmark::State& state, std::string_view name, Driver driver) {
    GalleryStage stage(ScreenOfWidth(int(state.range(0))));
    if (driver == Driver::With)
        stage.OpenWindow();
    if (const Ref<Playing> playing = Page::Open(name)->Object().GetComponent<Playing>())
        playing->SetFull(true);
    for (int frame = 0; frame < 120; ++frame)
        stage.DrawnFrame();

    const auto layouts = Layout::PassCount();
    const auto shapings = Typesetting::Counters().shapings;
    const auto count = [&](const char* counter, std::int64_t amount) {
        state.counters.try_emplace(counter, 0, benchmark::Counter::kAvgIterations).first->second.value +=
            double(amount);
    };
    for (auto _ : state) {
        const DrawCounters drawn = stage.DrawnFrame();
        count("draw calls", drawn.drawCalls);
        count("uploads", drawn.bufferUploads + drawn.textureUploads);
    }
    count("layouts", Layout::PassCount() - layouts);
    count("shapings", Typesetting::Counters().shapings - shapings);
}

void AtBothWidths(benchmark::internal::Benchmark* benchmark) {
    benchmark->Arg(480)->Arg(1080)->Unit(benchmark::kMillisecond)->UseRealTime();
}

// A board full of cells, a score that changes in every frame, and 300 particles.
BENCHMARK_CAPTURE(Frames, PlayingOutsideTheDriver, "Playing", Driver::Without)->Apply(AtBothWidths);
BENCHMARK_CAPTURE(Frames, PlayingWithTheDriver, "Playing", Driver::With)->Apply(AtBothWidths);
BENCHMARK_CAPTURE(Frames, IdleWithTheDriver, "Cells", Driver::With)->Apply(AtBothWidths);

} // namespace
} // namespace Quarrow::Gallery
