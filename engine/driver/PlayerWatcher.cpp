/*
 * Copies what a player's engine announces into fields that can be read at any time. The
 * constructor subscribes one handler to each event, and the getters return what the latest events
 * left. Pieces are kept as pointers into the engine, not as copies.
 */
#include "engine/driver/PlayerWatcher.h"

#include <algorithm>

namespace Quarrow::Vexa::Engine {

PlayerWatcher::PlayerWatcher(const DravixPlayer& player) : player(player) {
    DravixEngineObservables& bus = player.Engine().Observables();
    bus.OnSpawnTetromino.Add(this, [this](Tetromino& tetromino) {
        falling = &tetromino;
        clearedLines.clear();
    });
    bus.OnGameOver.Add(this, [this](GameOverReason) { clearedLines.clear(); });
    bus.OnLockTetromino.Add(this, [this](float, Tetromino&, Monominos, bool) { falling = nullptr; });
    bus.OnHold.Add(this, [this](float, Tetromino& tetromino) { held = &tetromino; });
    bus.OnQueueUpdate.Add(this, [this](Tetrominos queue) { next.assign(queue.begin(), queue.end()); });
    bus.OnUpdateScore.Add(this, [this](const ScoreEntry& entry) { score = entry.totalScore; });
    bus.OnChangeLevel.Add(this, [this](std::int32_t value, std::int32_t) { level = value; });
    bus.OnClearLines.Add(this, [this](float, Monominos, std::span<const std::int32_t> lines) {
        clearedLines.assign(lines.begin(), lines.end());
        // The header promises the lowest row first, so the order of the event isn't relied on.
        std::sort(clearedLines.begin(), clearedLines.end());
    });
}

} // namespace Quarrow::Vexa::Engine
