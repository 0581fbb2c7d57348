// Plays a battle in the terminal, against three boards that nobody moves.

#include "engine/driver/BattleScreen.h"

#include <algorithm>
#include <chrono>
#include <iostream>

using namespace Quarrow::Vexa::Engine;

namespace {

/// Seconds. A frame never counts for more than a moment, so that a game doesn't race after the program was held up.
class FrameClock {
public:
    double Advance() {
        constexpr double longestFrame = 0.1;
        const auto now = std::chrono::steady_clock::now();
        time += std::min(std::chrono::duration<double>(now - last).count(), longestFrame);
        last = now;
        return time;
    }
    double Time() const { return time; }

private:
    std::chrono::steady_clock::time_point last = std::chrono::steady_clock::now();
    double time = 0;
};

void Play() {
    constexpr double idleFrame = 0.05;
    Terminal terminal;
    KeyDecoder keys;
    TestBattleEngine game;
    BattleScreen screen;
    FrameClock clock;
    while (true) {
        const Terminal::Size window = terminal.GetSize();
        if (!BattleScreen::Fits(window))
            game.Stop();
        terminal.Show(screen.Draw(game, window, keys.ReportsReleases()));
        const double wait = game.IsPlaying() ? std::max(game.NextStepTime() - clock.Time(), 0.0) : idleFrame;
        const std::string typed = terminal.Read(wait);
        const double time = clock.Advance();
        for (KeyEvent event : keys.Decode(typed)) {
            if (event.key == Key::Click)
                event.key = screen.FindButton(event.column, event.row);
            if (event.key == Key::Escape || event.key == Key::Interrupt)
                return;
            game.HandleKey(event, time);
        }
        game.Update(time);
    }
}

} // namespace

int main() {
    try {
        Play();
    } catch (const std::exception& exception) {
        std::cerr << exception.what() << '\n';
        return 1;
    }
}
