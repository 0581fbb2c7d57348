// Fingers, mouse and keys, as they stand in this frame. Positions are screen pixels from the lower left corner.
#pragma once

#include "runtime/core/Math.h"
#include "runtime/core/Service.h"

namespace Quarrow::Runtime {

/// One thing that the player did, as the window or a script reports it.
struct PointerInput {
    enum class Kind { Down, Move, Up, Cancel };
    static constexpr int mouse = -1;

    Kind kind;
    Vector2 position;
    int pointer = mouse; // or the number of a finger
    float radius = 0;
};

class Input : public Service<Input> {
public:
    /// Takes effect with the next frame.
    void Report(const PointerInput&) {}
    void BeginFrame() {}
};

} // namespace Quarrow::Runtime
