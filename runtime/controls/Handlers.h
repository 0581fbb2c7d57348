// What a component implements to hear of presses, drags, the wheel and keys. An event goes to the nearest object, from
// the one that was hit upwards, with a running handler of its kind, and there to all such handlers in their order.
// Passing it on is the handler's own business: just call another's with the same event.
#pragma once

#include "base/Ref.h"
#include "runtime/input/Reports.h"

namespace Quarrow::Runtime {

class SceneObject;

/// In screen pixels from the lower left corner.
struct PointerEvent {
    int pointer = PointerInput::mouse;
    Vector2 position;
    /// Since the last event; when a drag begins, since the press.
    Vector2 delta;
    Vector2 pressPosition;
    /// Per second, as the pointer lifts. Zero before that, and when it had come to rest.
    Vector2 velocity;
    /// What the press hit.
    Ref<SceneObject> pressed;

    // For a handler of the potential drag to set.
    /// The drag begins with the first movement, however small.
    bool dragsAtOnce = false;
    /// The press is for the dragged object alone, and no click.
    bool catches = false;
};

struct IPointerDownHandler {
    virtual void OnPointerDown(PointerEvent& event) = 0;
};

/// Also when the press is cancelled, or turns into the drag of another object.
struct IPointerUpHandler {
    virtual void OnPointerUp(PointerEvent& event) = 0;
};

/// The press began and ended on it, and never was a drag.
struct IPointerClickHandler {
    virtual void OnPointerClick(PointerEvent& event) = 0;
};

/// Decides which object is dragged: the three kinds below go to that object too. One pointer drags it at a time. If it
/// is hidden meanwhile, it hears no more of that drag.
struct IDragHandler {
    virtual void OnDrag(PointerEvent& event) = 0;
};

/// With the press, before the pointer-down.
struct IPotentialDragHandler {
    virtual void OnPotentialDrag(PointerEvent& event) = 0;
};

struct IBeginDragHandler {
    virtual void OnBeginDrag(PointerEvent& event) = 0;
};

struct IEndDragHandler {
    virtual void OnEndDrag(PointerEvent& event) = 0;
};

struct IWheelHandler {
    virtual void OnWheel(const WheelInput& wheel) = 0;
};

/// A key that went down or repeats.
struct KeyEvent {
    Key key;
    bool repeat = false, shift = false, control = false;
};

/// Keys start at the selected element, or else at what is in the middle of the screen, and go upwards until a handler
/// answers that it took them.
struct IKeyHandler {
    virtual bool OnKey(const KeyEvent& event) = 0;
};

/// Only on the selected element.
struct ITextHandler {
    virtual void OnText(const std::string& typed) = 0;
};

} // namespace Quarrow::Runtime
