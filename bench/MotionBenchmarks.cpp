// What particles and clips cost in a frame, outside the graphics driver.
#include "runtime/particles/ParticleSystem.h"
#include "runtime/stage/Stage.h"

#include <benchmark/benchmark.h>

namespace Quarrow::Runtime {
namespace {

using Testing::Stage;

void StepAndDrawThreeHundredParticles(benchmark::State& state) {
    Stage stage;
    stage.Make(R"(<Object tag="MainCamera" at="0 0 -10"> <Camera/> </Object>)");
    const auto system = stage
                            .Make(R"(<Object template="effects/burst">
        <ParticleSystem playOnEnable="true" looping="true" prewarm="true" rate="670"/> </Object>)")
                            ->GetComponent<ParticleSystem>();
    // Drawn before the loop, so that work done only for the first frame stays out of the timing.
    stage.DrawnFrame();
    for (auto _ : state)
        stage.DrawnFrame();
    // Shows whether the rate of 670 still keeps about three hundred particles alive with the
    // template's lifetime.
    state.counters["alive"] = system->LiveCount();
    // Draws one more frame after the timing has ended, just to read its draw calls.
    state.counters["drawCalls"] = double(stage.DrawnFrame().drawCalls);
}
BENCHMARK(StepAndDrawThreeHundredParticles)->Unit(benchmark::kMicrosecond);

/// Each drives six values.
void PlayAHundredWaitingMarks(benchmark::State& state) {
    Stage stage;
    // A hundred players with six values each make 600 values to set per frame. Building them is
    // not timed.
    for (int count = 0; count < 100; ++count)
        stage.Make(R"(<Object> <AnimationPlayer clip="animations/waiting" playOnEnable="true"/>
            <Object size="34 7"/> <Object size="34 7"/> <Object size="34 7"/> </Object>)");
    for (auto _ : state)
        stage.Frame();
}
BENCHMARK(PlayAHundredWaitingMarks)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Quarrow::Runtime
