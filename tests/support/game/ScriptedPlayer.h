// A scripted player who is good at the game: it stacks flat, keeps the right column free for four rows at once, and
// clears what it can when the stack gets high.
//
//     ScriptedPlayer player(App().MinigameManager()->MainPlayerEngine());
//     PlayUntil([&] { return player.Act(), player.ClearsOf(4) > 0; }, 120);
#pragma once

#include "engine/DravixEngine.h"

#include <array>
#include <optional>

namespace Quarrow::Testing {

/// It plays only the pieces that appear after it was made, and must not be used after the engine is gone.
class ScriptedPlayer : public Trackable {
public:
    explicit ScriptedPlayer(Vexa::Engine::DravixEngine& engine);

    /// The next input that takes the falling piece to its place: a turn, a move, and at last the hard drop. None if
    /// there is no piece.
    std::optional<Vexa::Engine::DravixEventType> NextInput() const;
    /// Gives the next input to the engine.
    void Act();

    /// How often the player has cleared this many rows at once.
    int ClearsOf(int rows) const { return clears.at(std::size_t(rows)); }

    /// If set, the player drops every piece where it appears.
    bool givesUp = false;

private:
    void Plan(const Vexa::Engine::Tetromino& spawned);

    Vexa::Engine::DravixEngine& engine;
    const Vexa::Engine::Tetromino* piece = nullptr;
    Vexa::Engine::TetrominoState goal;
    bool isBlocked = false;
    std::array<int, 5> clears{};
};

} // namespace Quarrow::Testing
