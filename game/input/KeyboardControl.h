// Steers by keys, with the same calls as the gestures: left and right move, and repeat while they are held; down
// soft-drops; up or X turns clockwise, Z the other way; space hard-drops; C or shift holds.
#pragma once

#include "app/Names.h"

#include <cstdint>
#include <deque>

namespace Quarrow::Vexa {

class BaseGestureControl;
namespace Engine {
class DravixEngine;
}

/// Presses act in their order, whether or not the piece can do it. Between two pieces they wait for the next one,
/// except for a hard drop that is first in line: a double press drops one piece. The repeats of a held key act only
/// while the piece can move, so a piece that appears while the key is held starts to slide.
class KeyboardControl {
public:
    /// Called once in each frame in which the player may steer. A call to the control may end the game and its engine.
    void Update(BaseGestureControl& control, const Ref<Engine::DravixEngine>& engine);

private:
    void FollowDownKey(BaseGestureControl& control, const Engine::DravixEngine& engine);
    void NotePresses();
    void ActOnPresses(BaseGestureControl& control, const Ref<Engine::DravixEngine>& engine);
    void RepeatMove(BaseGestureControl& control, const Ref<Engine::DravixEngine>& engine);

    using Call = void (BaseGestureControl::*)();

    std::deque<Call> waiting; // the calls of presses
    int side = 0;             // -1 while the piece goes left, 1 while it goes right
    float untilRepeat = 0;
    bool isSoftDropping = false;
    std::int64_t lastFrameRead = 0;
};

} // namespace Quarrow::Vexa
