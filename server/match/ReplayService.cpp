/*
 * Keeps one engine per client and brings it forward by the actions that the client sends.
 * SetupSession creates the game, ApplyMove and AdvanceToStep move it on, and StateOf turns it into
 * the state that callers get. Rule sets are built once by id and shared by the games. An event
 * counter listens to each engine for the statistics, and EndSession discards it together with the
 * game.
 */
#include "server/match/ReplayService.h"

#include "config/DateTimes.h"
#include "config/RuleSets.h"

#include <ranges>

namespace Quarrow::Local {

using namespace VEXA::SessionManager;
using Engine::DravixEngine;
using WireInput = Protocol::RealTime::DravixEventType;

namespace {

/// The engine's inputs, in the order of their numbers on the link.
constexpr auto engineInputs = [] {
    using enum Engine::DravixEventType;
    // An input's number on the link is its index here, so the order must not change. DoNothing has
    // no entry and is handled by Apply.
    return std::to_array(
        {MoveLeft, MoveRight, RotateClockwise, RotateCounterClockwise, HardDrop, SoftDropStart, SoftDropEnd, Hold});
}();

void Advance(DravixEngine& engine, std::int32_t step) {
    while (engine.Step() < step && !engine.IsGameOver())
        engine.AdvanceStep();
}

} // namespace

ReplayService::Game::Game(std::shared_ptr<const Engine::DravixData> rules, std::int32_t seed)
    : engine(std::move(rules), seed) {
    counter.enabled = true;
    // The callback keeps `this`, so a game must stay at its address. The map builds it in place
    // and doesn't move its entries.
    engine.Observables().OnStartGate.Add(this, [this](std::int32_t number, auto&&...) { gate = number; });
}

ReplayService::Game& ReplayService::GameOf(const std::string& clientId) {
    const auto found = games.find(clientId);
    if (found == games.end())
        throw Exception("The client has no game");
    return found->second;
}

EngineState ReplayService::StateOf(const Game& game) {
    EngineState state;
    state.step = game.engine.Step();
    state.score = game.engine.CurrentScore();
    state.gate = game.gate;
    state.gameOver = game.engine.IsGameOver();
    return state;
}

void ReplayService::SetupSession(const Text& clientId, const Text& filename, const Text& dravixDataId,
                                 std::int32_t gameSeed) {
    if (const auto game = games.find(clientId); game != games.end()) {
        AlreadyRegisteredClientException exception;
        exception.clientId = clientId;
        exception.engineState = StateOf(game->second);
        throw exception;
    }
    if (filename != configFilename)
        throw Exception("There is no configuration " + filename);
    // If the creation throws, a null entry stays in the map, and the test for null makes the next
    // call try again.
    auto& ruleSet = rules[dravixDataId];
    if (!ruleSet)
        ruleSet = Config::CreateDravixData(*config, dravixDataId);
    games.try_emplace(clientId, ruleSet, gameSeed);
    ++createdEngines;
    NoteUpdate();
}

void ReplayService::Apply(const PlayerAction& action, DravixEngine& engine) {
    // An action without a step counts as step -1 and is refused by an engine at step 0 or later.
    // At step 40, an input for 40 is still taken and one for 39 throws.
    const std::int32_t step = action.step.value_or(-1);
    if (step < engine.Step())
        throw ImpossibleInput("The input is for step " + std::to_string(step) + ", after step "
                              + std::to_string(engine.Step()));
    const WireInput input = action.dravixEventType.value_or(WireInput::DoNothing);
    const auto index = std::size_t(input);
    if (index >= engineInputs.size() && input != WireInput::DoNothing)
        throw ImpossibleInput("There is no input " + VEXA::NameOf(input));
    // Both checks come first, so a refused action leaves the engine as it was. DoNothing only
    // advances it.
    Advance(engine, step);
    if (input != WireInput::DoNothing)
        engine.ApplyEvent(engineInputs[index]);
}

std::optional<EngineState> ReplayService::ApplyMove(const Text& clientId, const VEXA::List<PlayerAction>& actions) {
    Game& game = GameOf(clientId);
    NoteUpdate();
    for (const PlayerAction& action : actions)
        Apply(action, game.engine);
    return StateOf(game);
}

std::optional<EngineState> ReplayService::AdvanceToStep(const Text& clientId, std::int32_t step) {
    Game& game = GameOf(clientId);
    NoteUpdate();
    Advance(game.engine, step);
    return StateOf(game);
}

VEXA::List<std::string> ReplayService::GetClientIds() {
    const auto ids = games | std::views::keys;
    return {ids.begin(), ids.end()};
}

VEXA::List<EngineState> ReplayService::GetClientStates() {
    const auto states = games | std::views::values | std::views::transform(StateOf);
    return {states.begin(), states.end()};
}

std::optional<EngineServiceState> ReplayService::GetStatus() {
    // Only games that aren't over count as running, whereas createdEngines also includes sessions
    // that have ended.
    const auto running = std::ranges::count_if(games, [](const auto& one) { return !one.second.engine.IsGameOver(); });
    EngineServiceState state(ServiceStatus::Ready, createdEngines, std::int32_t(running),
                             Config::FromDateTime(lastUpdate).epochSeconds);
    state.clientIds = GetClientIds();
    return state;
}

Profile::DravixStats ReplayService::StatisticsOf(const std::string& clientId) {
    const auto& counts = GameOf(clientId).counter;
    // These are matched to the fields of DravixStats by position, so the order here must follow
    // its declaration.
    return {counts.dravixCount,          counts.tripleLineClearCount, counts.doubleLineClearCount,
            counts.singleLineClearCount, counts.miniTSpinsCount,      counts.tSpinsCount,
            counts.tSpinDoublesCount,    counts.tSpinTriplesCount};
}

} // namespace Quarrow::Local
