// The hold box: it keeps one piece, and allows one swap between two locks.
#pragma once

#include "base/Event.h"
#include "engine/DravixEngineException.h"
#include "engine/Tetromino.h"

#include <utility>

namespace Quarrow::Vexa::Engine {

class HolderController {
public:
    Event<Tetromino&> OnHold;
    Event<Tetromino&> OnReturn;

    Tetromino* Held() const { return held; }
    bool CanHold() const { return canHold; }
    void ResetHold() { canHold = true; }

    /// Returns the piece that was held, or null.
    Tetromino* Swap(Tetromino& tetromino) {
        if (!canHold)
            throw DravixEngineException("Can't hold twice in between lock downs.");
        Tetromino* returned = std::exchange(held, &tetromino);
        canHold = false;
        OnHold(tetromino);
        if (returned)
            OnReturn(*returned);
        return returned;
    }

    std::string ToString() const { return held ? NameOf(held->Letter()) : "<nothing>"; }

private:
    Tetromino* held = nullptr;
    bool canHold = true;
};

} // namespace Quarrow::Vexa::Engine
