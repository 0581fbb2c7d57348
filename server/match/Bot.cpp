#include "server/match/Bot.h"

#include <cmath>

namespace Quarrow::Local {

Bot::Bot(Engine::DravixEngine& engine, std::int32_t seed, double mostSkill)
    : engine(engine), player(engine), random(seed) {
    // With this spread, a person who begins to play comes in the middle.
    const double skill = mostSkill * std::pow(random.Sample(), 1.5);
    // Equal steps of skill make a player quicker by the same factor, so that not too many fail at the same level.
    const auto steps = [skill](double beginner, double expert) {
        return std::int32_t(std::lround(beginner * std::pow(expert / beginner, skill)));
    };
    thinkingSteps = steps(80, 6);
    inputSteps = steps(20, 3);
    slipsInHundred = std::int32_t(std::lerp(30, 1, skill));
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
