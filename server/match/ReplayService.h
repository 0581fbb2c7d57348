// Plays the games of a match again from the inputs that the clients send. Only this counts: clients tell neither their
// score nor their end.
#pragma once

#include "base/Exception.h"
#include "base/Instant.h"
#include "engine/DravixEngine.h"
#include "engine/EventCounter.h"
#include "protocol/EngineService.h"
#include "protocol/config.h"
#include "server/Names.h"

namespace Quarrow::Local {

namespace Engine = Vexa::Engine;

/// An input that no honest client sends.
class ImpossibleInput : public Exception {
public:
    using Exception::Exception;
};

/// Each client has an engine of its own, which advances only when the client's inputs come.
class ReplayService : public VEXA::SessionManager::EngineService::ISync {
public:
    using Text = VEXA::Text;
    using PlayerAction = VEXA::SessionManager::PlayerAction;
    using EngineState = VEXA::SessionManager::EngineState;

    /// The games are played by the rule sets of this configuration. Callers name it by `configFilename`.
    ReplayService(std::shared_ptr<const Config::Data> config, std::string configFilename, std::function<Instant()> now)
        : config(std::move(config)), configFilename(std::move(configFilename)), now(std::move(now)) {}

    // All of these throw when they don't know the client, the configuration or the rule set.

    void SetupSession(const Text& clientId, const Text& configFilename, const Text& dravixDataId,
                      std::int32_t gameSeed) override;
    /// Throws an ImpossibleInput at an unknown input and at one for a step that is over. The inputs before it stay
    /// applied. Inputs after the end of the game do nothing.
    std::optional<EngineState> ApplyMove(const Text& clientId, const VEXA::List<PlayerAction>& actions) override;
    /// Does nothing when the game has passed this step.
    std::optional<EngineState> AdvanceToStep(const Text& clientId, std::int32_t step) override;
    std::optional<EngineState> GetEngineState(const Text& clientId) override { return StateOf(GameOf(clientId)); }
    VEXA::List<std::string> GetClientIds() override;
    /// In the order of the ids.
    VEXA::List<EngineState> GetClientStates() override;
    std::optional<VEXA::SessionManager::EngineServiceState> GetStatus() override;

    // For the server itself

    /// Stays valid until the session ends.
    Engine::DravixEngine& EngineOf(const std::string& clientId) { return GameOf(clientId).engine; }
    Profile::DravixStats StatisticsOf(const std::string& clientId);
    void EndSession(const std::string& clientId) { games.erase(clientId); }

private:
    struct Game : Trackable {
        Game(std::shared_ptr<const Engine::DravixData> rules, std::int32_t seed);

        Engine::DravixEngine engine;
        Engine::EventCounter::BaseEventCounter counter{engine.Observables()};
        std::optional<std::int32_t> gate; // counted from 1
    };

    static EngineState StateOf(const Game& game);
    static void Apply(const PlayerAction& action, Engine::DravixEngine& engine);
    Game& GameOf(const std::string& clientId);
    void NoteUpdate() { lastUpdate = now(); }

    std::shared_ptr<const Config::Data> config;
    std::string configFilename;
    std::function<Instant()> now;
    std::map<std::string, std::shared_ptr<const Engine::DravixData>> rules; // by their ids in the configuration
    std::map<std::string, Game> games;                                      // by client id
    std::int32_t createdEngines = 0;
    Instant lastUpdate;
};

} // namespace Quarrow::Local
