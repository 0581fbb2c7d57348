// What the event system remembers of a press while it lasts.
#pragma once

#include "runtime/controls/Handlers.h"

#include <deque>

namespace Quarrow::Runtime {

class Control;

/// The last positions of a pointer, one for each frame.
class PointerTrail {
public:
    void Note(double time, Vector2 position);
    /// The speed of the last movement in pixels per second. Zero if that is a while ago.
    Vector2 Velocity() const;

private:
    struct Place {
        double time;
        Vector2 position;
    };
    std::deque<Place> places;
};

struct PointerTrack {
    PointerEvent event;
    PointerTrail trail;
    Ref<Control> control; // the one that the pointer holds down
    Ref<SceneObject> upTarget, clickTarget, dragTarget;
    float dragThreshold = 0; // in pixels
    bool overControl = true, dragging = false;
};

} // namespace Quarrow::Runtime
