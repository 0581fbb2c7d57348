// Reports the window's events to Input and Lifecycle, and shows a touch keyboard while the player is typing.
#pragma once

#include "runtime/device/Lifecycle.h"
#include "runtime/input/Reports.h"
#include "runtime/window/XDesktop.h"

#include <optional>
#include <vector>

union SDL_Event;
struct SDL_TouchFingerEvent;
struct SDL_WindowEvent;

namespace Quarrow::Runtime {

/// Converts between the window system's points, which count from the upper left corner, and the Screen's pixels. On a
/// high-density display, a point is more than a pixel.
struct WindowSpace {
    Vector2 points, pixels; // the size of the window in either unit
    Rect picture;           // the Screen, in pixels from the lower left corner of the window

    Vector2 ToScreen(Vector2 point) const;
    Vector2 FromScreen(Vector2 pixel) const;
};

class WindowEvents {
public:
    /// Input uses the desktop's clipboard as long as this object exists.
    WindowEvents();
    WindowEvents(const WindowEvents&) = delete;
    ~WindowEvents();

    void Pump(const WindowSpace& space);

private:
    void Handle(const SDL_Event& event, const WindowSpace& space);
    void HandleMouse(const SDL_Event& event, const WindowSpace& space);
    void HandleFinger(const SDL_TouchFingerEvent& event, const WindowSpace& space);
    void HandleWindow(const SDL_WindowEvent& event);
    void FollowFocus();
    void Report(Lifecycle::Change change);
    void FollowTyping(const WindowSpace& space);

    /// The system's ids of device and finger, for each finger that is down. The index is the finger's number in Input.
    std::vector<std::optional<std::pair<std::int64_t, std::int64_t>>> fingers;
    std::optional<Rect> typingPlace;
    Vector2 mousePosition;
    XDesktop desktop;
    bool hasFocus = true; // as SDL and clicks tell
    bool hadKeyboard = true;
};

} // namespace Quarrow::Runtime
