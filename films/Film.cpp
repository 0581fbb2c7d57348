/*
 * Turns a film's written form into records and into the rules of its game. Load reads a Film by
 * the names that the Fields methods give to the members, and Action::Parse makes a move, a wait or
 * a stretch of play from one piece of a beat's list. Rules then converts the times, which are
 * written in seconds, to the engine's steps.
 */
#include "films/Film.h"

#include "runtime/scene/FieldList.h"

#include <cmath>

namespace Quarrow::Films {

using namespace Runtime;
using Vexa::Engine::DravixEventType;

// The names of moves are tried first, then "play ", and what remains has to be a number: " .5"
// becomes a wait of 0.5 seconds.
Action Action::Parse(std::string_view text) {
    using enum DravixEventType;
    static constexpr std::pair<std::string_view, DravixEventType> moves[] = {
        {"left", MoveLeft},        {"right", MoveRight},
        {"turn", RotateClockwise}, {"turn-back", RotateCounterClockwise},
        {"sink", SoftDropStart},   {"stay", SoftDropEnd},
        {"drop", HardDrop},        {"hold", Hold},
    };
    text = Trim(text);
    for (const auto& [name, move] : moves)
        if (name == text)
            return {move};
    constexpr std::string_view play = "play ";
    if (text.starts_with(play))
        return {{}, ParseNumber<float>(text.substr(play.size())), true};
    return {{}, ParseNumber<float>(text)};
}

void Gate::Fields(FieldList& f) {
    f("seconds", &Gate::seconds)("goal", &Gate::goal)("rows", &Gate::rows);
}

void Beat::Fields(FieldList& f) {
    f("say", &Beat::say)("view", &Beat::view)("text", &Beat::actions);
}

void Film::Fields(FieldList& f) {
    f("title", &Film::title)("feed", &Film::feed)("prologue", &Film::prologue)("gate", &Film::gates);
    f("view", &Film::view)("size", &Film::size)("seed", &Film::seed)("score", &Film::score);
    f("startPosition", &Film::startPosition)("rowSeconds", &Film::rowSeconds);
    f("sinkingRowSeconds", &Film::sinkingRowSeconds)("pace", &Film::pace)("beat", &Film::beats);
}

std::shared_ptr<Film> Film::Load(const std::string& name) {
    return LoadRecord<Film>("films/" + name);
}

Vexa::Engine::DravixData Film::Rules() const {
    Vexa::Engine::DravixData rules;
    // At least one step, however short the time. With 60 steps a second, 0.05 seconds become 3.
    const auto stepsIn = [&](float seconds) { return std::max(1, int(std::lround(seconds * rules.stepGranulation))); };
    rules.startPosition = {int(startPosition.x), int(startPosition.y)};
    rules.fallSpeedPerLevel.assign(rules.fallSpeedPerLevel.size(), stepsIn(rowSeconds));
    // The engine takes a factor here, not a second speed: the defaults of 1 and 0.05 seconds give
    // 20.
    rules.softDropSpeedFactor = std::max(1, int(std::lround(rowSeconds / sinkingRowSeconds)));
    rules.lockSteps = stepsIn(10); // so that pieces lock only when they are dropped
    rules.maxLevel = 1;
    if (gates.empty())
        return rules;
    using namespace Vexa::Engine;
    TrialsData& trials = rules.trials.emplace();
    trials.transitionDuration = stepsIn(0.5f);
    trials.fallingTetrominoAction = FallingTetrominoAction::MoveToQueue;
    for (const Gate& gate : gates)
        trials.trialGateDatas.push_back(
            {stepsIn(gate.seconds), 1, gate.goal, 1, GatePenaltyType::GarbageWell, gate.rows});
    return rules;
}

} // namespace Quarrow::Films
