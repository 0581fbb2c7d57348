// What labels cost: the glyphs of a new screen, and a number that changes in every frame.
#include "runtime/format/Format.h"
#include "runtime/stage/Stage.h"
#include "runtime/text/Text.h"
#include "runtime/text/Typesetting.h"

#include <benchmark/benchmark.h>

namespace Quarrow::Runtime {
namespace {

/// All letters and digits of one face, at so many pixels an em.
void MakeSixtyTwoGlyphs(benchmark::State& state) {
    const Testing::Stage stage;
    const auto font = Resources::Require<Font>("sora-extrabold");
    for (auto _ : state) {
        state.PauseTiming();
        GlyphAtlas atlas(2048, Texture::Format::Gray);
        atlas.Find({font.get(), font->GlyphOf('.'), 32});
        state.ResumeTiming();
        for (const char letter : std::string_view("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789"))
            atlas.Find({font.get(), font->GlyphOf(char32_t(letter)), int(state.range())});
    }
}
BENCHMARK(MakeSixtyTwoGlyphs)->RangeMultiplier(2)->Range(32, 256)->Unit(benchmark::kMillisecond);

void CountAScoreUp(benchmark::State& state) {
    Testing::Stage stage;
    const auto canvas = stage.Make(R"(<Object><Canvas/><Object><Text role="game-number"/></Object></Object>)");
    const Ref<Text> text = canvas->GetComponentInChildren<Text>();
    int score = 10'000;
    for (auto _ : state) {
        text->SetContent(Format("{0:N0}", ++score));
        stage.DrawnFrame();
    }
}
BENCHMARK(CountAScoreUp)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Quarrow::Runtime
