/*
 * Keeps the visible queue filled and hands out its front piece. New places are filled from the
 * waiting pieces first, and from the generator only when none wait. It stores pointers without
 * owning the pieces, so they must outlive their time in either queue.
 */
#include "engine/NextQueueController.h"

#include "engine/DravixEngineException.h"

namespace Quarrow::Vexa::Engine {

NextQueueController::NextQueueController(std::int32_t size, Generator generator) : generator(std::move(generator)) {
    SetSize(size);
}

void NextQueueController::SetSize(std::int32_t value) {
    // Checked before the cast, since a negative number would become a huge size and Refill would
    // hardly end.
    if (value < 0)
        throw DravixEngineException("The size of the next queue can't be less than 0.");
    size = static_cast<std::size_t>(value);
}

Tetromino& NextQueueController::TakeWaiting() {
    if (extraQueue.empty())
        return generator();
    Tetromino& tetromino = *extraQueue.front();
    extraQueue.pop_front();
    return tetromino;
}

void NextQueueController::Refill() {
    while (queue.size() < size) {
        Tetromino& tetromino = TakeWaiting();
        queue.push_back(&tetromino);
        OnQueue(tetromino);
    }
}

Tetromino& NextQueueController::Dequeue() {
    // Fills the queue on the first call or after the size has grown. With size 3, the first call
    // queues A, B and C, returns A and then adds D.
    Refill();
    Tetromino* next;
    if (queue.empty()) {
        // With size 0 nothing is ever queued, so the piece comes straight from the waiting ones or
        // the generator, without OnQueue.
        next = &TakeWaiting();
    } else {
        next = queue.front();
        queue.erase(queue.begin());
    }
    OnDequeue(*next);
    Refill();
    OnQueueUpdate(queue);
    return *next;
}

Tetromino& NextQueueController::PeekNextTetromino() {
    if (!queue.empty())
        return *queue.front();
    // The new piece is parked, so that the next Dequeue returns this same piece.
    if (extraQueue.empty())
        extraQueue.push_back(&generator());
    return *extraQueue.front();
}

void NextQueueController::PushTetrominoToNextQueue(Tetromino& tetromino) {
    queue.insert(queue.begin(), &tetromino);
    OnQueue(tetromino);
    // Never empty, as a piece was just inserted. [A, B, C] with X becomes [X, A, B] and C waits;
    // in an empty queue X itself is moved to the waiting pieces.
    Tetromino& displaced = *queue.back();
    queue.pop_back();
    extraQueue.push_front(&displaced);
    OnDequeue(displaced);
    OnQueueUpdate(queue);
}

std::string NextQueueController::ToString() const {
    const auto write = [](const auto& pieces) {
        std::string text;
        for (const Tetromino* piece : pieces)
            text += (text.empty() ? "" : ", ") + NameOf(piece->Letter());
        return "[" + text + "]";
    };
    return write(queue) + " " + write(extraQueue);
}

} // namespace Quarrow::Vexa::Engine
