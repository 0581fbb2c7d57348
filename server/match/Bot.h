// Plays a game as a person might: it thinks about each piece, presses one key after the other, and slips now and then.
#pragma once

#include "engine/ScriptedPlayer.h"

namespace Quarrow::Local {

namespace Engine = Vexa::Engine;

class Bot : public Trackable {
public:
    /// The engine must be new, and outlive the bot. All that the bot does follows from the seed. `mostSkill` is that of
    /// the best bots: 0 is a beginner's, and 1 an expert's.
    Bot(Engine::DravixEngine& engine, std::int32_t seed, double mostSkill);

    void PlayUntil(std::int32_t step);
    /// From now on, it drops every piece where it appears, and so is soon out.
    void GiveUp() { player.givesUp = true; }

private:
    void LookAt(const Engine::Tetromino& piece);
    /// From this many steps to twice as many.
    std::int32_t Pause(std::int32_t steps) { return random.Next(steps, 2 * steps + 1); }

    Engine::DravixEngine& engine;
    Engine::ScriptedPlayer player;
    Engine::SeededRandom random;
    std::int32_t slipsInHundred, thinkingSteps, inputSteps;
    std::int32_t nextInput = 0; // the step at which the bot presses a key again
};

} // namespace Quarrow::Local
