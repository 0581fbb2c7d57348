// Interfaces for components that handle presses, drags, the wheel or keys. An event goes to the nearest object with a
// running handler of its kind, from the one that was hit upwards, and there to all such handlers in their order. A
// handler that wants to pass the event on calls another's method with it.
#pragma once

#include "base/Ref.h"
#include "runtime/input/Reports.h"

namespace Quarrow::Runtime {

class SceneObject;

/// Positions are in screen pixels from the lower left corner.
struct PointerEvent {
    int pointer = PointerInput::mouse;
    Vector2 position;
    /// The movement since the last event or, when a drag begins, since the press.
    Vector2 delta;
    Vector2 pressPosition;
    /// The speed in pixels per second as the pointer lifts. Zero before that, and if the pointer had come to rest.
    Vector2 velocity;

    // A handler of the potential drag may set these.
    /// The drag begins with the first movement, however small.
    bool dragsAtOnce = false;
    /// The press is only for the dragged object, and doesn't click.
    bool catches = false;
};

struct IPointerDownHandler {
    virtual void OnPointerDown(PointerEvent& event) = 0;
};

/// Also called when the press is cancelled, or becomes the drag of another object.
struct IPointerUpHandler {
    virtual void OnPointerUp(PointerEvent& event) = 0;
};

/// Called when a press ends on the object on which it began, unless it became a drag.
struct IPointerClickHandler {
    virtual void OnPointerClick(PointerEvent& event) = 0;
};

/// The object with this handler is the one that is dragged, and gets the three kinds of events below too. One pointer
/// drags it at a time. If it is hidden meanwhile, it gets no more events of that drag.
struct IDragHandler {
    virtual void OnDrag(PointerEvent& event) = 0;
};

/// Called on the press, before OnPointerDown.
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

/// A key goes to the selected element, or else to the object in the middle of the screen, and on upwards until a
/// handler returns true. Selection.cpp tells when an arrow leads to the next element instead.
struct IKeyHandler {
    virtual bool OnKey(const KeyEvent& event) = 0;
};

/// Called when Tab or an arrow selects an element in there, first on the nearest object around it. Brings it into
/// sight.
struct IRevealHandler {
    virtual void Reveal(const SceneObject& object) = 0;
};

/// Called on the selected element only.
struct ITextHandler {
    virtual void OnText(const std::string& typed) = 0;
};

} // namespace Quarrow::Runtime
