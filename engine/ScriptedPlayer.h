// A scripted player who is good at the game: it stacks flat, keeps the right column free for four rows at once, and
// clears what it can when the stack gets high.
//
//     ScriptedPlayer player(engine);
//     while (!engine.IsGameOver())
//         engine.AdvanceStep(), player.Act();
#pragma once

#include "engine/DravixEngine.h"

#include <array>
#include <functional>
#include <optional>

namespace Quarrow::Vexa::Engine {

/// It plays only the pieces that appear after it was made, and must not be used after the engine is gone.
class ScriptedPlayer : public Trackable {
public:
    explicit ScriptedPlayer(DravixEngine& engine);

    /// The next input that takes the falling piece to its place: a turn, a move, and at last the hard drop. None if
    /// there is no piece.
    std::optional<DravixEventType> NextInput() const;
    /// Gives the next input to the engine.
    void Act();
    /// Takes the falling piece to a place that is off by so many columns.
    void Miss(std::int32_t columns) { goal.tetrominoPoint.x += columns; }

    /// How often the player has cleared this many rows at once.
    int ClearsOf(int rows) const { return clears.at(std::size_t(rows)); }

    /// If set, the player drops every piece where it appears.
    bool givesUp = false;
    /// Asked about places that the player would choose. It doesn't notice those for which this returns true. May be
    /// empty.
    std::function<bool()> overlooks{};

private:
    void Plan(int mostTurns = 3);

    DravixEngine& engine;
    const Tetromino* piece = nullptr;
    TetrominoState goal;
    std::array<int, 5> clears{};
};

} // namespace Quarrow::Vexa::Engine
