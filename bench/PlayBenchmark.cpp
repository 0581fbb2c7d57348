// Times every frame of a scripted solo game on the real application, drawn to the end in a window that nobody sees.
// The game's clock is scripted, so that each frame has a sixtieth of a second to deal with.
//
//     play-bench [MINUTES [WIDTH]]
#include "engine/DravixEngine.h"
#include "engine/driver/ScriptedPlayer.h"
#include "game/session/MinigameManager.h"
#include "runtime/window/Window.h"
#include "tests/support/game/ScriptedGame.h"

#include <algorithm>
#include <cstdio>
#include <numeric>

namespace {

using namespace Quarrow;
using namespace Vexa;
using Engine::ScriptedPlayer;
using Testing::ScriptedGame;

constexpr int framesPerSecond = 60;
constexpr double frameBudget = 16.7, stall = 50;

template <class Work>
double Milliseconds(Work work) {
    const auto begin = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
}

/// Like a person, the player is the quicker the quicker the pieces fall.
int InputsIn(std::size_t frame, int level) {
    return level > 12 ? level - 11 : frame % std::size_t(13 - level) == 0;
}

void PrintDistribution(std::vector<double> times) {
    const auto firstSecond = times.begin() + framesPerSecond;
    const auto longest = std::max_element(firstSecond, times.end());
    std::printf("longest frame: %.1f ms in the first second, %.1f ms after it (at %.1f s)\n",
                *std::max_element(times.begin(), firstSecond), *longest,
                double(longest - times.begin()) / framesPerSecond);

    std::ranges::sort(times);
    const auto count = double(times.size());
    std::printf("%zu frames, mean %.2f ms\n", times.size(), std::reduce(times.begin(), times.end()) / count);
    for (const double percent : {50.0, 90.0, 99.0, 99.9})
        std::printf("%6.1f %% within %6.2f ms\n", percent, times[std::size_t(count * percent / 100)]);
    for (const double limit : {4.0, 8.0, 12.0, frameBudget, 2 * frameBudget, stall}) {
        const auto over = times.end() - std::ranges::upper_bound(times, limit);
        std::printf("over %4.1f ms: %6td frames, %7.3f %%\n", limit, over, double(over) / count * 100);
    }
}

} // namespace

int main(int count, char** arguments) {
    const double minutes = std::max(0.25, count > 1 ? std::atof(arguments[1]) : 10);
    const float width = count > 2 ? float(std::atoi(arguments[2])) : 480;
    ScriptedGame game({width, std::round(width * 692 / 320)});
    game.OpenWindow();
    game.StartAtHome();
    game.DrawnFrame();
    std::vector<double> times{Milliseconds([&] { game.Press("Solo"); })}; // which sets the game up

    Engine::DravixEngine& engine = App().MinigameManager()->MainPlayerEngine();
    ScriptedPlayer player(engine);
    while (double(times.size()) < minutes * 60 * framesPerSecond && !engine.IsGameOver())
        times.push_back(Milliseconds([&] {
            for (int inputs = InputsIn(times.size(), engine.CurrentLevel()); inputs > 0; --inputs)
                player.Act();
            game.DrawnFrame();
        }));

    std::printf("%s, %.0f wide\n", Window::Current().GraphicsName().c_str(), double(width));
    std::printf("level %d, score %d; clears of 1 to 4 rows: %d, %d, %d, %d%s\n", engine.CurrentLevel(),
                engine.CurrentScore(), player.ClearsOf(1), player.ClearsOf(2), player.ClearsOf(3), player.ClearsOf(4),
                engine.IsGameOver() ? "; blocked out before the time was up" : "");
    PrintDistribution(std::move(times));
    for (const std::string& error : game.TakeErrors())
        std::printf("error: %s\n", error.c_str());
    for (const CaughtException& caught : engine.Observables().Exceptions())
        std::printf("exception: %s\n", caught.message.c_str());
}
