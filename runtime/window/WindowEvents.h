// Tells Input and Lifecycle what happens to the window, and shows the keyboard when the player is to type.
#pragma once

#include "runtime/input/Reports.h"

#include <optional>
#include <vector>

union SDL_Event;
struct SDL_TouchFingerEvent;
struct SDL_WindowEvent;

namespace Quarrow::Runtime {

/// The window system counts points from the upper left corner; on a fine display a point is more than a pixel.
struct WindowSpace {
    Vector2 points, pixels;
    Rect picture; // in pixels from the lower left corner

    Vector2 ToScreen(Vector2 point) const;
    Vector2 FromScreen(Vector2 pixel) const;
};

class WindowEvents {
public:
    /// Gives Input the desktop's clipboard for its lifetime.
    WindowEvents();
    WindowEvents(const WindowEvents&) = delete;
    ~WindowEvents();

    void Pump(const WindowSpace& space);

private:
    void Handle(const SDL_Event& event, const WindowSpace& space);
    void HandleMouse(const SDL_Event& event, const WindowSpace& space);
    void HandleFinger(const SDL_TouchFingerEvent& event, const WindowSpace& space);
    void HandleWindow(const SDL_WindowEvent& event);
    void FollowTyping(const WindowSpace& space);

    /// The system's ids of device and finger, for those that are down; the index is the finger's number.
    std::vector<std::optional<std::pair<std::int64_t, std::int64_t>>> fingers;
    std::optional<Rect> typingPlace;
    Vector2 mousePosition;
};

} // namespace Quarrow::Runtime
