// Remembers what a player's engine has told about its game, so that it can be drawn.
#pragma once

#include "engine/BattleEngine.h"

namespace Quarrow::Vexa::Engine {

class PlayerWatcher : public Trackable {
public:
    /// The player's engine must outlive the watcher.
    explicit PlayerWatcher(const DravixPlayer& player);
    PlayerWatcher(const PlayerWatcher&) = delete;

    const DravixPlayer& Player() const { return player; }
    const Tetromino* Falling() const { return falling; }
    const Tetromino* Held() const { return held; }
    std::span<const Tetromino* const> Next() const { return next; }
    std::int32_t Score() const { return score; }
    std::int32_t Level() const { return level; }
    /// The rows that have just been cleared, lowest first, until the next piece comes.
    std::span<const std::int32_t> ClearedLines() const { return clearedLines; }

private:
    const DravixPlayer& player;
    const Tetromino* falling = nullptr;
    const Tetromino* held = nullptr;
    std::vector<const Tetromino*> next;
    std::int32_t score = 0;
    std::int32_t level = 1;
    std::vector<std::int32_t> clearedLines;
};

} // namespace Quarrow::Vexa::Engine
