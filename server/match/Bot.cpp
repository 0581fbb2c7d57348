#include "server/match/Bot.h"

#include <cmath>

namespace Quarrow::Local {

Bot::Bot(Engine::DravixEngine& engine, std::int32_t seed, double mostSkill)
    : engine(engine), player(engine), random(seed) {
    // With this spread, a person who begins to play comes in the middle.
    const double skill = mostSkill * std::pow(random.Sample(), 1.5);
    const auto between = [skill](int beginner, int expert) { return int(std::lerp(beginner, expert, skill)); };
    slipsInHundred = between(30, 2);
    thinkingSteps = between(120, 6);
    inputSteps = between(20, 3);
    engine.Observables().OnSpawnTetromino.Add(this, &Bot::LookAt); // after the player, who has made a plan by then
}

void Bot::LookAt(const Engine::Tetromino&) {
    nextInput = engine.Step() + Pause(thinkingSteps);
    if (random.Next(0, 100) < slipsInHundred)
        player.Miss(random.Next(0, 2) == 0 ? -1 : 1);
}

void Bot::PlayUntil(std::int32_t step) {
    while (engine.Step() < step && !engine.IsGameOver()) {
        engine.AdvanceStep();
        if (engine.Step() < nextInput)
            continue;
        player.Act();
        nextInput = std::max(nextInput, engine.Step() + Pause(inputSteps));
    }
}

} // namespace Quarrow::Local
