// What the event system keeps of a press while it lasts.
#pragma once

#include "runtime/controls/Handlers.h"

#include <deque>

namespace Quarrow::Runtime {

class Control;

/// The last moments of a pointer's way, one place for each frame.
class PointerTrail {
public:
    void Note(double time, Vector2 position);
    /// Per second, up to its last movement. Zero when that is a while ago.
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
    Ref<Control> control; // that it holds down
    Ref<SceneObject> upTarget, clickTarget, dragTarget;
    float dragThreshold = 0; // in pixels
    bool overControl = true, dragging = false;
};

} // namespace Quarrow::Runtime
