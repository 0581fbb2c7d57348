/*
 * Plays one game through its engine at a human pace. Each new piece brings a pause and sometimes a
 * slip; after that, inputs follow at random intervals until the wanted step.
 */
#include "server/battle/Bot.h"

namespace Quarrow::Local {

Bot::Bot(Engine::DravixEngine& engine, std::int32_t seed)
    : engine(engine), player(engine), random(seed), slipsInHundred(random.Next(10, 26)) {
    engine.Observables().OnSpawnTetromino.Add(this, &Bot::LookAt); // after the player, who has made a plan by then
}

void Bot::LookAt(const Engine::Tetromino&) {
    nextInput = engine.Step() + random.Next(60, 121);
    if (random.Next(0, 100) < slipsInHundred)
        player.Miss(random.Next(0, 2) == 0 ? -1 : 1);
}

void Bot::PlayUntil(std::int32_t step) {
    while (engine.Step() < step && !engine.IsGameOver()) {
        engine.AdvanceStep();
        if (engine.Step() < nextInput)
            continue;
        player.Act();
        // Act may bring a new piece, and the maximum then keeps the longer pause from LookAt.
        nextInput = std::max(nextInput, engine.Step() + random.Next(12, 21));
    }
}

} // namespace Quarrow::Local
