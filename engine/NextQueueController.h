// The queue of the next pieces, which the player can see.
#pragma once

#include "base/Event.h"
#include "engine/Tetromino.h"

#include <deque>
#include <functional>
#include <span>
#include <vector>

namespace Quarrow::Vexa::Engine {

/// Pieces as events hand them over: valid during the call only.
using Tetrominos = std::span<Tetromino* const>;

class NextQueueController {
public:
    Event<Tetromino&> OnQueue;
    Event<Tetromino&> OnDequeue;
    /// Raised after a change, with the queue from its front on.
    Event<Tetrominos> OnQueueUpdate;

    using Generator = std::function<Tetromino&()>;

    NextQueueController(std::int32_t size, Generator generator);

    /// Sets how many pieces the queue shows.
    void SetSize(std::int32_t value);
    Tetromino& Dequeue();
    /// The piece that Dequeue would return.
    Tetromino& PeekNextTetromino();
    /// Puts a piece back at the front; the last one makes room and is the first to come back.
    void PushTetrominoToNextQueue(Tetromino& tetromino);

    std::string ToString() const;

private:
    Tetromino& TakeWaiting();
    void Refill();

    std::size_t size = 0;
    std::vector<Tetromino*> queue;     // shown, front first
    std::deque<Tetromino*> extraQueue; // waiting behind the queue, used before new pieces
    Generator generator;
};

} // namespace Quarrow::Vexa::Engine
