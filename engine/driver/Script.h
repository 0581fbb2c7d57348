// A game written down: rules, seed and inputs in a text file.
#pragma once

#include "engine/DravixEngine.h"

#include <istream>
#include <vector>

namespace Quarrow::Vexa::Engine {

/// Each line is one of these; "#" starts a comment.
///
///     rules default           preset: default, lines (10 rows a level) or gated (three gates)
///     set lockSteps 20        a field of the rules, of the score data or of the trials data
///     gate 1200 1 1000 2 GarbageWell 4     one more gate: duration, level, goal, frenzy factor, penalty, its rows
///     seed 42
///     steps 1000
///     181 HardDrop            an input, applied after that many steps
///
/// Inputs are the names of the player's DravixEventTypes, a number that is passed on as it is, CallGoVantor, GravityOff
/// and GravityOn.
struct Script {
    struct Input {
        enum class Action { Apply, CallGoVantor, GravityOff, GravityOn };

        std::int32_t step = 0;
        Action action = Action::Apply;
        DravixEventType type{};
    };

    DravixData rules;
    std::int32_t seed = 0;
    std::int32_t steps = 0;
    std::vector<Input> inputs; // by step, those of one step in file order

    /// Throws a DravixEngineException that names the line and its fault.
    static Script Read(std::istream& text);

    /// Plays the whole script on an engine that was built from its rules and seed.
    void Play(DravixEngine& engine) const;
};

} // namespace Quarrow::Vexa::Engine
