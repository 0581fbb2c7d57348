// How fast an engine steps, and how long the replay of a whole game takes.

#include "engine/BattleEngine.h"
#include "engine/driver/Script.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <fstream>

namespace Quarrow::Vexa::Engine {
namespace {

const auto defaultRules = std::make_shared<const DravixData>(DravixData::CreateDefault());

/// Pieces fall and lock by themselves; a new game starts when one has ended.
void Steps(benchmark::State& state) {
    auto engine = std::make_shared<DravixEngine>(defaultRules, 42, DravixEngineOptions::SafeMode);
    for (auto _ : state) {
        engine->AdvanceStep();
        if (engine->IsGameOver()) {
            state.PauseTiming();
            engine = std::make_shared<DravixEngine>(defaultRules, 42, DravixEngineOptions::SafeMode);
            state.ResumeTiming();
        }
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(Steps);

void StepsOfContainer(benchmark::State& state) {
    auto battle = std::make_shared<BattleEngine>(1, 42, defaultRules, DravixEngineOptions::SafeMode);
    for (auto _ : state) {
        battle->AdvanceStep();
        if (battle->CurrentPlayer().Engine().IsGameOver()) {
            state.PauseTiming();
            battle = std::make_shared<BattleEngine>(1, 42, defaultRules, DravixEngineOptions::SafeMode);
            state.ResumeTiming();
        }
    }
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(StepsOfContainer);

/// Builds the engine and plays ten minutes with their inputs.
void TenMinuteGame(benchmark::State& state) {
    std::ifstream text(BENCH "/TenMinutes.txt");
    const Script script = Script::Read(text);
    const auto rules = std::make_shared<const DravixData>(script.rules);
    for (auto _ : state) {
        DravixEngine engine(rules, script.seed, DravixEngineOptions::SafeMode);
        script.Play(engine);
        benchmark::DoNotOptimize(engine.CurrentScore());
    }
    state.counters["inputs"] = static_cast<double>(script.inputs.size());
}

double FindBest(const std::vector<double>& times) {
    return *std::min_element(times.begin(), times.end());
}

// Other work on the machine makes a run slower, never faster: the best of several tells what the engine needs.
BENCHMARK(TenMinuteGame)
    ->Unit(benchmark::kMillisecond)
    ->Repetitions(10)
    ->ReportAggregatesOnly()
    ->ComputeStatistics("best", FindBest);

} // namespace
} // namespace Quarrow::Vexa::Engine
