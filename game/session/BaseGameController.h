// One game of one mode, from its set-up to its end: the engine, its board on the screen and the player's input. The
// class of a mode adds the seed, the screen and the reactions to events.
#pragma once

#include "app/Names.h"
#include "engine/BattleEngine.h"
#include "engine/EventLogger.h"

namespace Quarrow::Vexa {

class DravixHub;

class BaseGameController : public Trackable, public std::enable_shared_from_this<BaseGameController> {
public:
    Event<> OnEngineStopped, OnEngineStarted;
    /// Raised at the end of TearDown.
    Event<> OnQuitGame;

    virtual ~BaseGameController() = default;
    /// Throws for a mode that can't be played.
    static std::shared_ptr<BaseGameController> CreateController(Engine::GameMode gameMode);

    /// An override calls this first. The engine doesn't run yet.
    virtual void Initialize();
    virtual void TearDown();

    /// Does nothing after TearDown.
    void StartEngine();
    void StopEngine();
    bool EngineRunning() const { return engineRunning; }

    // Null before Initialize and after TearDown.
    const std::shared_ptr<Engine::BattleEngine>& BattleEngine() const { return battleEngine; }
    const Ref<DravixHub>& PlayerHub() const { return playerHub; }

    /// Reports the first error of the game, and ignores all others.
    void ProcessEngineError(std::string_view reason);
    /// Tells the player and the log of the exceptions that the engine has caught from its listeners.
    void LogEngineResults() const;

protected:
    virtual std::int32_t GetEngineSeed() const = 0;
    /// Makes an action for the mode's screen and its popups, which outlive the game by the time that they take to
    /// leave. After TearDown it does nothing.
    template <class Game>
    Action WhileItLasts(void (Game::*action)()) {
        return [game = Ref(static_cast<Game*>(this)), action] {
            if (game && game->BattleEngine())
                (*game.*action)();
        };
    }
    /// The game goes on without them. A soft drop ends.
    void SetGesturesEnabled(bool enabled) const;
    Engine::DravixEngine& PlayerEngine() const { return battleEngine->CurrentPlayer().Engine(); }

private:
    void CreateEngine();
    void SetupCamera() const;
    void CreateHub(std::int32_t seed);
    void BindInput() const;
    void WatchForFaults();
    void SetupLogger();
    void ClearEngine();

    bool isErrorReported = false;
    std::optional<Engine::EventLogger> engineLogger;
    std::shared_ptr<Engine::BattleEngine> battleEngine;
    bool engineRunning = false;
    Ref<DravixHub> playerHub;
};

} // namespace Quarrow::Vexa
