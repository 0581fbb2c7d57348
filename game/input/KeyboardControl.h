// Steers by keys, with the same calls as the gestures: left and right move, and repeat while they are held; down
// soft-drops; up or X turns clockwise, Z the other way; space hard-drops; C or shift holds.
#pragma once

#include <cstdint>

namespace Quarrow::Vexa {

class BaseGestureControl;

class KeyboardControl {
public:
    /// Called once in each frame in which the player may steer.
    void Update(BaseGestureControl& control);

private:
    /// Whether the piece is to move in this frame.
    bool FollowSideKeys();

    int side = 0; // -1 while the piece goes left, 1 while it goes right
    float untilRepeat = 0;
    bool isSoftDropping = false;
    std::int64_t lastFrameRead = 0;
};

} // namespace Quarrow::Vexa
