// A battle for development, played without the game's screens or network.
#pragma once

#include "engine/driver/EditorInput.h"
#include "engine/driver/PlayerWatcher.h"

#include <deque>

namespace Quarrow::Vexa::Engine {

/// Times are in seconds, from a clock that never goes back.
class TestBattleEngine : public Trackable {
public:
    static constexpr float StepTime = 1.0f / 60;
    static constexpr std::int32_t PlayerCount = 4;

    struct StepButton {
        Key key;
        std::int32_t steps;
    };
    static constexpr StepButton StepButtons[] = {{Key{'1'}, 1}, {Key{'2'}, 10}, {Key{'3'}, 100}, {Key{'4'}, 1000}};

    TestBattleEngine();

    void HandleKey(const KeyEvent& event, double time);
    /// Called once a frame. Applies the keys, and plays on when the next step is due.
    void Update(double time);
    void Stop() { isPlaying = false; }

    bool IsPlaying() const { return isPlaying; }
    /// Whether the local player has lost.
    bool IsGameOver() const { return battleEngine->CurrentPlayer().Engine().IsGameOver(); }
    /// How many steps are played at once.
    std::int32_t PlaySpeed() const { return playSpeed; }
    double NextStepTime() const { return nextStepTime; }
    const BattleEngine& Battle() const { return *battleEngine; }
    /// The local player comes first.
    const std::deque<PlayerWatcher>& Players() const { return players; }
    /// The local player's inputs, the latest of them last.
    std::span<const DravixEvent> AppliedEvents() const { return appliedEvents; }

private:
    void StartGame();
    void Play(double time);
    void Advance(std::int32_t steps);

    std::shared_ptr<BattleEngine> battleEngine;
    std::deque<PlayerWatcher> players;
    std::vector<DravixEvent> appliedEvents;
    EditorInput editorInput;
    bool isPlaying = false;
    std::int32_t playSpeed = 1;
    double nextStepTime = 0;
};

} // namespace Quarrow::Vexa::Engine
